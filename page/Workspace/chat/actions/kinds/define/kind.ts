import type { ReactNode } from 'react';
import type { ZideverBridge } from '#bridge/index.ts';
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
  /** Before the question: has the user choose what is left open, and looks up what is to be named. Throws as a deed does. */
  settle?: (parsed: Parsed, bridge: ZideverBridge) => Promise<Parsed>;
  /** What a parsed action does, for its button and for the question. */
  effects: (parsed: Parsed) => Effect[];
  /** Where some are riskier than their kind. */
  levelOf?: (parsed: Parsed) => number;
  perform: (parsed: Parsed, call: ActionCall) => Output;
  /** What came of it, in words for the next action; undefined where the output is a text or a table itself. */
  lines: ((output: Awaited<Output>) => string[]) | undefined;
  /** What is shown of it in the chat; undefined where the button's tick says all. */
  card: ((output: Awaited<Output>) => ReactNode) | undefined;
}

/** An action as it was understood. The question and the deed are of one reading. */
export interface Reading<Output = unknown> {
  level: number;
  effects: Effect[];
  settle?: ((bridge: ZideverBridge) => Promise<Reading<Output>>) | undefined;
  perform: (call: ActionCall) => Output;
}

export interface Kind<Output = unknown>
  extends Facts, Pick<Definition<never, never>, 'lines' | 'card'> {
  read: (given: Given) => Reading<Output>;
}

export const kind = <Parsed, Output>({
  parse,
  settle,
  effects,
  levelOf,
  perform,
  ...facts
}: Definition<Parsed, Output>): Kind<Output> => {
  const reading = (parsed: Parsed): Reading<Output> => ({
    level: levelOf?.(parsed) ?? facts.level,
    effects: effects(parsed),
    settle: settle && (async (bridge) => reading(await settle(parsed, bridge))),
    perform: (call) => perform(parsed, call),
  });
  return { ...facts, read: (given) => reading(parse(given)) };
};
