import type { PipelineResult, PipelineStepResult } from '#bridge/records/pipeline.ts';
import type { FileIntelPipelineResult } from '#bridge/records/readers.ts';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { Progress } from '#page/ui/data/Progress.tsx';
import { Steps, type Step } from '#page/ui/data/Steps.tsx';
import { fileNameOf, formatSeconds, lookUp } from '#page/ui/format/index.ts';
import { Notice } from '#page/ui/states/Notice.tsx';
import { ResultCard, useFolded } from './ResultCard.tsx';

const STEP_SIGNS = {
  read: '📖',
  read_dir: '📂',
  ai_process: '🤖',
  ai_each: '🧠',
  transform: '🔄',
  generate: '📄',
  open: '🚀',
};
const STATES = { done: 'done', running: 'now', error: 'failed' } as const;

function noteOf({ status, itemProgress, durationMs }: PipelineStepResult): string | undefined {
  if (status === 'running') return itemProgress && `${itemProgress.current}/${itemProgress.total}`;
  return status === 'done' && durationMs !== undefined ? formatSeconds(durationMs) : undefined;
}

const stepOf = (step: PipelineStepResult): Step => ({
  id: `${step.stepIndex}`,
  name: (
    <>
      <Emoji>{lookUp(STEP_SIGNS, step.type) ?? '⚡'}</Emoji> {step.label}
    </>
  ),
  state: lookUp(STATES, step.status) ?? 'todo',
  aside: noteOf(step),
});

/** A pipeline that only reshapes files answers with fewer members. */
type Result = Partial<PipelineResult> & Pick<FileIntelPipelineResult, 'truncated'>;

export function PipelineResultCard({ result }: { result: Result }) {
  const { success, error, name, completedSteps = 0, totalSteps = 0, totalDurationMs = 0 } = result;
  const { stepResults = [], outputFiles = [], warnings = [] } = result;
  const [shown, toggle] = useFolded(stepResults, 5, '个步骤');
  if (stepResults.length === 0 && !error)
    return result.truncated && <Notice tone="warn">篇幅过长，只读取了前面的部分</Notice>;
  const hue = error ? 'bad' : 'violet';
  return (
    <ResultCard
      sign="🔗"
      hue={hue}
      title={`${name || '数据管道'} — ${completedSteps}/${totalSteps} 步${success ? ' ✓' : ''}`}
      aside={totalDurationMs > 0 && formatSeconds(totalDurationMs)}
    >
      <Progress
        label="管道进度"
        tone={hue}
        percent={totalSteps && Math.round((completedSteps / totalSteps) * 100)}
      />
      {shown.length > 0 && <Steps label="管道步骤" steps={shown.map(stepOf)} />}
      {toggle}
      {outputFiles.length > 0 && (
        <p className="flex flex-wrap gap-x-2">
          <span className="text-muted">输出文件：</span>
          {outputFiles.map((path) => (
            <span key={path} title={path}>
              <Emoji>📄</Emoji> {fileNameOf(path)}
            </span>
          ))}
        </p>
      )}
      {warnings.length > 0 && (
        <Notice tone="warn">
          <p className="whitespace-pre-line">{warnings.join('\n')}</p>
        </Notice>
      )}
      {error && <Notice tone="bad">{error}</Notice>}
    </ResultCard>
  );
}
