export type StepState = 'completed' | 'running' | 'failed' | 'pending';

const states: Partial<Record<string, StepState>> = {
  completed: 'completed',
  done: 'completed',
  running: 'running',
  active: 'running',
  in_progress: 'running',
  failed: 'failed',
  error: 'failed',
};

/** The engines word the state of a step in several ways. */
export const normalizeStepStatus = (status = ''): StepState => states[status] ?? 'pending';

export type SegmentState = 'done' | 'active' | 'pending';

/** The line between two steps. */
export function trackSegmentState(left: StepState, right: StepState): SegmentState {
  if (left === 'completed' && right === 'completed') return 'done';
  const moving = left === 'running' || (left === 'completed' && right === 'running');
  return moving ? 'active' : 'pending';
}
