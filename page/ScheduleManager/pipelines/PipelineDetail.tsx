import { History } from 'lucide-react';
import { useQuery } from '#page/service/queries/query.ts';
import { QueryView } from '#page/service/queries/QueryView.tsx';
import { expertName } from '#page/solutions/lookups/agent-names.ts';
import { Badge } from '#page/ui/data/Badge.tsx';
import { RowList } from '#page/ui/data/RowList.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { pipelineRunsQuery } from '../client/api.ts';
import type { AgentPipeline, AgentPipelineStep } from '../client/records.ts';
import { failurePolicy } from './draft.ts';
import { PipelineRun } from './PipelineRun.tsx';

function Step({ step, index }: { step: AgentPipelineStep; index: number }) {
  return (
    <li className="flex gap-3 px-4 py-3">
      <span className="grid size-5 shrink-0 place-items-center rounded-full bg-selected text-caption tabular-nums">
        {index + 1}
      </span>
      <div className="min-w-0 flex-1 space-y-1 wrap-anywhere">
        <div className="flex flex-wrap items-center gap-2">
          {expertName(step.agent_name, step.expert_id)}
          {index > 0 && step.inject_prev_result && <Badge tone="info">接收上一步结果</Badge>}
          {step.failure_policy && <Badge>{failurePolicy(step.failure_policy)}</Badge>}
        </div>
        <p title={step.prompt} className="line-clamp-3 whitespace-pre-wrap text-muted">
          {step.prompt}
        </p>
      </div>
    </li>
  );
}

export function PipelineDetail({ agent, pipeline }: { agent: string; pipeline: AgentPipeline }) {
  const query = useQuery(pipelineRunsQuery(agent, pipeline.pipeline_id));
  return (
    <>
      <div className="wrap-anywhere">
        <h2 className="text-title font-strong">{pipeline.name}</h2>
        <p className="text-muted">{pipeline.description}</p>
      </div>
      <Section title={`执行流程（${pipeline.steps.length} 步串行）`}>
        <RowList label="执行流程" items={pipeline.steps} empty={null}>
          {(step, index) => <Step key={index} step={step} index={index} />}
        </RowList>
      </Section>
      <Section title="执行历史">
        <QueryView query={query} errorTitle="执行历史加载失败">
          {(runs) => (
            <RowList
              label="执行记录"
              items={runs.toReversed()}
              empty={<EmptyState icon={History} title="暂无执行记录" />}
            >
              {(run, index) => <PipelineRun key={index} run={run} />}
            </RowList>
          )}
        </QueryView>
      </Section>
    </>
  );
}
