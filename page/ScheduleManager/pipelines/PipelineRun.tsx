import { Status } from '#page/ui/data/Status.tsx';
import { formatYuanCents, lookUp } from '#page/ui/format/index.ts';
import type { Tone } from '#page/ui/look/tone.ts';
import type { AgentPipelineRun } from '../client/records.ts';
import { formatFullTime } from '../shared/dates.ts';
import { Footnotes } from '../shared/layout.tsx';
import { expertOf } from './draft.ts';

const STEP_TONES: Record<string, Tone> = { completed: 'good', failed: 'bad' };
const RUN_TONES: Record<string, Tone> = { ...STEP_TONES, running: 'info', partial: 'warn' };

export function PipelineRun({ run }: { run: AgentPipelineRun }) {
  const seconds = Math.round((Date.parse(run.completed_at) - Date.parse(run.triggered_at)) / 1000);
  return (
    <li className="space-y-2 px-4 py-3 wrap-anywhere">
      <div className="flex justify-between gap-3">
        <Status tone={lookUp(RUN_TONES, run.status) ?? 'neutral'}>
          <span className="text-body font-strong text-fg">{run.status || '—'}</span>
        </Status>
        <span className="text-muted tabular-nums">{formatFullTime(run.triggered_at)}</span>
      </div>
      {run.error && <p className="text-bad">{run.error}</p>}
      {run.step_results.map((step, index) => (
        <div key={index} className="pl-3">
          <Status tone={lookUp(STEP_TONES, step.status) ?? 'neutral'}>{expertOf(step)}</Status>
          {step.summary && (
            <p title={step.summary} className="line-clamp-2 pl-3">
              {step.summary}
            </p>
          )}
          {step.error && <p className="pl-3 text-bad">{step.error}</p>}
        </div>
      ))}
      <Footnotes>
        <span>Token: {run.total_tokens_in + run.total_tokens_out}</span>
        {run.total_cost_rmb > 0 && <span>费用: {formatYuanCents(run.total_cost_rmb)}</span>}
        {!Number.isNaN(seconds) && <span>耗时: {seconds}s</span>}
      </Footnotes>
    </li>
  );
}
