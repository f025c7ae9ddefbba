type TraceType =
  | 'run.started'
  | 'step.started'
  | 'step.completed'
  | 'step.failed'
  /** It waits for a person. */
  | 'step.waiting'
  | 'run.completed'
  | 'run.failed'
  | 'run.waiting';

/** One entry of a run's trace. */
export interface RunTraceEvent {
  id: string;
  runId: string;
  /** Recorded by the page, or sent by the service's workflow engine. */
  source: 'local' | 'workflowos';
  type: TraceType;
  timestamp: string;
  workflowId?: string;
  scenarioId?: string;
  stepId?: string;
  agentId?: string;
  durationMs?: number;
  metadata: { label?: string; detail?: string; [key: string]: unknown };
}

/** What a recorder says of an event. One with the id of an earlier event replaces that. */
export interface TraceFields extends Partial<Omit<RunTraceEvent, 'runId'>> {
  type: TraceType;
  label?: string;
  detail?: string;
}

export function makeTraceEvent(
  fields: TraceFields & { runId: string; sequence: number },
): RunTraceEvent {
  const { id, sequence, label, detail, metadata, source = 'local', timestamp, ...rest } = fields;
  return {
    ...rest,
    id: id ?? `${rest.runId}-${source}-${sequence}`,
    source,
    timestamp: timestamp ?? new Date().toISOString(),
    metadata: { ...metadata, label, detail },
  };
}

const timeOf = ({ timestamp }: RunTraceEvent): number => Date.parse(timestamp) || 0;

/** Oldest first, each id once: the later of two stays. */
export function mergeTraceEvents(
  first: RunTraceEvent[],
  second: RunTraceEvent[] = [],
): RunTraceEvent[] {
  const byId = new Map([...first, ...second].map((event) => [event.id, event]));
  return [...byId.values()].toSorted((a, b) => timeOf(a) - timeOf(b) || (a.id < b.id ? -1 : 1));
}

export const traceEventsOfRun = (events: RunTraceEvent[], runId: string): RunTraceEvent[] =>
  events.filter((event) => event.runId === runId);

/** The workflow engine does not know the page's runs yet, so there is nothing to hear from it. */
export const subscribeRunEvents: (
  runId: string,
  onEvent: (event: RunTraceEvent) => void,
  options: { signal: AbortSignal },
) => () => void = () => () => undefined;
