import type { ActionCall } from './call.ts';
import type { Effect } from './effects.ts';
import type { Params } from './params.ts';

/** What an answer sent for an action, each member of the right kind. */
export interface Given {
  /** The answer's own words. They may be the content of a notice, and say nothing about what is done. */
  label: string;
  target: string;
  params: Params;
  /** Position of the action whose output this one works on. */
  dependsOn: number | undefined;
}

interface Facts {
  /** 0 and 1 may run by themselves, 2 needs a press, 3 a yes after the press. */
  level: number;
  icon: string;
  name: string;
}

interface Definition<Parsed, Output> extends Facts {
  /** The only reading of what the answer sent, with every default decided. Throws for what can't be meant. */
  parse: (given: Given) => Parsed;
  /** What a parsed action does, for its button and for the question. */
  effects: (parsed: Parsed) => Effect[];
  /** Where some are riskier than their kind. */
  levelOf?: (parsed: Parsed) => number;
  perform: (parsed: Parsed, call: ActionCall) => Output;
}

/** An action as it was understood. The question and the deed are of one reading. */
export interface Reading<Output = unknown> {
  level: number;
  effects: Effect[];
  perform: (call: ActionCall) => Output;
}

export interface Kind<Output = unknown> extends Facts {
  read: (given: Given) => Reading<Output>;
}

export const kind = <Parsed, Output>({
  parse,
  effects,
  levelOf,
  perform,
  ...facts
}: Definition<Parsed, Output>): Kind<Output> => ({
  ...facts,
  read: (given) => {
    const parsed = parse(given);
    return {
      level: levelOf?.(parsed) ?? facts.level,
      effects: effects(parsed),
      perform: (call) => perform(parsed, call),
    };
  },
});
