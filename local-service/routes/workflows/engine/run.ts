import { randomUUID } from 'node:crypto';
import { templates, templatesFor, type Template } from './templates.ts';
import type { Service } from '#local-service/core/service.ts';

/** One workflow at work. How far it is follows from the clock, so it needs no timers and survives a restart. */
export interface Run {
  id: string;
  name: string;
  type: string;
  kind: string;
  account: string;
  created: number;
  started?: number;
  steps: RunStep[];
}

export interface RunStep {
  id: string;
  name: string;
  began?: number;
  took?: number;
  refused?: true;
}

type Status = 'draft' | 'running' | 'awaiting_approval' | 'completed' | 'cancelled';

const STEP_MS = 2500;
const asksPerson = ({ name }: RunStep) => /复核|确认|审批|签发/.test(name);

/** Moves a run to where it is by now. */
export function advance(run: Run, now = Date.now()): Run {
  if (run.started === undefined) return run;
  let at = run.started;
  for (const step of run.steps) {
    step.began ??= at;
    if (step.took === undefined) {
      if (step.refused || asksPerson(step) || now - step.began < STEP_MS) break;
      step.took = STEP_MS;
    }
    at = step.began + step.took;
  }
  return run;
}

export function stepStatus(step: RunStep): Status {
  if (step.refused) return 'cancelled';
  if (step.took !== undefined) return 'completed';
  if (step.began === undefined) return 'draft';
  return asksPerson(step) ? 'awaiting_approval' : 'running';
}

export function statusOf(run: Run): Status {
  if (run.started === undefined) return 'draft';
  const open = run.steps.find((step) => step.took === undefined);
  return open ? stepStatus(open) : 'completed';
}

/** A person says yes or no to the step that waits for it. */
export function decide(step: RunStep, approved: boolean, now = Date.now()): void {
  if (approved) step.took = now - (step.began ?? now);
  else step.refused = true;
}

export function addRun(
  service: Service,
  account: string,
  kind: string,
  what: Pick<Run, 'name' | 'type' | 'steps'> & { started?: number },
): Run {
  const run: Run = {
    ...what,
    id: `wf_${randomUUID().slice(0, 13)}`,
    account,
    kind,
    created: what.started ?? Date.now(),
    // Runs change their steps; a template's must stay as they are.
    steps: what.steps.map(({ id, name }) => ({ id, name })),
  };
  service.store.of<Run>('runs')[run.id] = run;
  return run;
}

export const templateOf = (run: Run): Template | undefined =>
  templates.find(({ id }) => id === run.type);

/** All runs of an account with one kind of expert, latest first; at first there are some from yesterday. */
export function runsOf(service: Service, account: string, kind: string): Run[] {
  const all = Object.values(service.store.of<Run>('runs')).filter(
    (run) => run.account === account && run.kind === kind,
  );
  if (all.length === 0) {
    const DAY = 24 * 3600_000;
    for (const [i, { id, name, steps }] of templatesFor(kind).entries()) {
      const run = addRun(service, account, kind, {
        name,
        type: id,
        steps,
        started: Date.now() - DAY * (i + 1),
      });
      advance(run);
      // The last of them still waits for a person.
      if (i === 0) for (const step of run.steps) step.took ??= 40_000;
      all.push(run);
    }
  }
  return all.map((run) => advance(run)).toSorted((a, b) => b.created - a.created);
}
