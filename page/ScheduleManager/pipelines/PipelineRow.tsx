import { Play } from 'lucide-react';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { formatRunTime, wholePercent } from '#page/ui/format/index.ts';
import { ControlRow } from '#page/ui/layout/ControlRow.tsx';
import type { AgentPipeline } from '../client/records.ts';
import type { PipelineStore } from '../client/stores.ts';
import { DeleteButton } from '../shared/DeleteButton.tsx';
import { Footnotes } from '../shared/layout.tsx';
import { ExpertChain } from './ExpertChain.tsx';

interface PipelineRowProps {
  pipeline: AgentPipeline;
  store: PipelineStore;
  current: boolean;
  onOpen: () => void;
  onDelete: () => void;
}

export function PipelineRow({ pipeline, store, current, onOpen, onDelete }: PipelineRowProps) {
  const { pipeline_id: id, description, total_runs: runs, last_run_at } = pipeline;
  return (
    <ControlRow
      title={pipeline.name || '未命名 Pipeline'}
      current={current}
      onOpen={onOpen}
      actions={
        <>
          <IconButton
            size="small"
            icon={Play}
            label="执行 Pipeline"
            busy={store.isBusy(`run ${id}`)}
            onClick={() => void store.runPipeline(id)}
          />
          <DeleteButton busy={store.isBusy(`delete ${id}`)} onDelete={onDelete} />
        </>
      }
    >
      {description && <p className="truncate text-muted">{description}</p>}
      <ExpertChain steps={pipeline.steps} />
      <Footnotes>
        <span>累计 {runs} 次</span>
        {runs > 0 && <span>成功率 {wholePercent(pipeline.success_runs, runs)}%</span>}
        {last_run_at && <span>上次 {formatRunTime(last_run_at)}</span>}
      </Footnotes>
    </ControlRow>
  );
}
