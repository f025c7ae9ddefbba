import { expertName } from '#page/solutions/lookups/agent-names.ts';
import { Status } from '#page/ui/data/Status.tsx';
import { formatYuanCents, lookUp, parseTime } from '#page/ui/format/index.ts';
import type { Tone } from '#page/ui/look/tone.ts';
import type { AgentPipelineRun } from '../client/records.ts';
import { formatFullTime } from '../shared/dates.ts';
import { Footnotes } from '../shared/layout.tsx';

const STEP_TONES: Record<string, Tone> = { completed: 'good', failed: 'bad' };
const RUN_STATES: Record<string, { label: string; tone: Tone }> = {
  completed: { label: '成功', tone: 'good' },
  failed: { label: '失败', tone: 'bad' },
  running: { label: '执行中', tone: 'info' },
  partial: { label: '部分完成', tone: 'warn' },
};

export function PipelineRun({ run }: { run: AgentPipelineRun }) {
  const seconds = Math.round((parseTime(run.completed_at) - parseTime(run.triggered_at)) / 1000);
  const state = lookUp(RUN_STATES, run.status);
  return (
    <li className="space-y-2 px-4 py-3 wrap-anywhere">
      <div className="flex justify-between gap-3">
        <Status tone={state?.tone ?? 'neutral'}>
          <span className="text-body font-strong text-fg">
            {state?.label ?? (run.status || '—')}
          </span>
        </Status>
        <span className="text-muted tabular-nums">{formatFullTime(run.triggered_at)}</span>
      </div>
      {run.error && <p className="text-bad">{run.error}</p>}
      {run.step_results.map((step, index) => (
        <div key={index} className="pl-3">
          <Status tone={lookUp(STEP_TONES, step.status) ?? 'neutral'}>
            {expertName(step.agent_name, step.expert_id)}
          </Status>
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
