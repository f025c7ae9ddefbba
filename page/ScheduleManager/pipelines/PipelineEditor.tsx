import { LayoutTemplate, Plus, Workflow } from 'lucide-react';
import { useState, type Dispatch, type SetStateAction } from 'react';
import { useKept, useKeptForm } from '#page/session/kept.ts';
import { reload } from '#page/service/queries/query.ts';
import { QueryView } from '#page/service/queries/QueryView.tsx';
import { agentField } from '#page/solutions/lookups/agent-names.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { CardButton } from '#page/ui/actions/CardButton.tsx';
import { RowList } from '#page/ui/data/RowList.tsx';
import { Form } from '#page/ui/fields/Form.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { pipelineRunsQuery } from '../client/api.ts';
import type { PipelineStore } from '../client/stores.ts';
import { ChangeFailure, ListAndDetail } from '../shared/layout.tsx';
import { EMPTY_PIPELINE, toPipelineRequest } from './draft.ts';
import { ExpertChain } from './ExpertChain.tsx';
import { PipelineDetail } from './PipelineDetail.tsx';
import { PipelineRow } from './PipelineRow.tsx';
import { StepList } from './StepList.tsx';

interface PipelineEditorProps {
  agent: string;
  store: PipelineStore;
  selectedId: string | undefined;
  setSelectedId: Dispatch<SetStateAction<string | undefined>>;
}

/** Chains of experts that the service runs one after another. */
export function PipelineEditor({ agent, store, selectedId, setSelectedId }: PipelineEditorProps) {
  const [presetsOpen, setPresetsOpen] = useState(false);
  const [editorOpen, setEditorOpen] = useKept('pipelines/writing', false);
  const {
    values: draft,
    setValues: setDraft,
    field,
  } = useKeptForm('pipelines/new', EMPTY_PIPELINE);
  const selected = store.pipelines.data?.find(({ pipeline_id }) => pipeline_id === selectedId);

  function toggleEditor(): void {
    setEditorOpen(!editorOpen);
    setPresetsOpen(false);
  }
  function cancel(): void {
    setEditorOpen(false);
    setDraft({ ...draft, steps: [] });
  }
  async function create(): Promise<void> {
    if (!(await store.createPipeline(toPipelineRequest(draft)))) return;
    setEditorOpen(false);
    setDraft(EMPTY_PIPELINE);
  }
  function createFromPreset(id: string): void {
    setPresetsOpen(false);
    void store.createPipelineFromPreset(id);
  }
  function select(id: string): void {
    setSelectedId(id);
    void reload(pipelineRunsQuery(agent, id).queryKey);
  }
  async function remove(id: string): Promise<void> {
    await store.deletePipeline(id);
    setSelectedId((now) => (now === id ? undefined : now));
  }

  const detail = selected ? (
    <PipelineDetail key={selectedId} agent={agent} pipeline={selected} />
  ) : (
    <EmptyState
      icon={Workflow}
      title="选择左侧 Pipeline 查看详情"
      text="Pipeline 可串联多个 AI 专家，前一步结果自动注入后一步"
    />
  );

  return (
    <ListAndDetail detail={detail}>
      <div className="grid grid-cols-2 gap-2">
        <Button
          icon={LayoutTemplate}
          aria-expanded={presetsOpen}
          onClick={() => setPresetsOpen(!presetsOpen)}
        >
          从模板
        </Button>
        <Button icon={Plus} aria-expanded={editorOpen} onClick={toggleEditor}>
          可视化编排
        </Button>
      </div>
      {editorOpen && (
        <Card>
          <Form
            action={`创建 Pipeline (${draft.steps.length} 步)`}
            disabled={!draft.name.trim() || draft.steps.length === 0}
            busy={store.isBusy('create')}
            onSubmit={() => void create()}
            onCancel={cancel}
          >
            <TextField
              label="名称"
              required
              autoFocus
              placeholder="Pipeline 名称"
              {...field('name')}
            />
            <TextField label="描述" placeholder="描述（可选）" {...field('description')} />
            <StepList {...field('steps')} />
            {draft.steps.length > 0 && <ExpertChain lead="预览:" steps={draft.steps} />}
          </Form>
        </Card>
      )}
      {presetsOpen &&
        store.pipelinePresets.map(({ id, name, description, steps }) => (
          <CardButton
            key={id}
            label={name}
            icon={<LayoutTemplate aria-hidden />}
            onClick={() => createFromPreset(id)}
          >
            <span className="text-caption text-muted">{description}</span>
            <span className="text-caption text-faint">
              {steps.length} 步 ·{' '}
              {steps.map(({ agent_name }) => agentField(agent_name)).join(' → ')}
            </span>
          </CardButton>
        ))}
      <ChangeFailure text={store.error} />
      <QueryView query={store.pipelines} errorTitle="Pipeline 加载失败">
        {(pipelines) => (
          <RowList
            label="Pipeline"
            items={pipelines}
            empty={
              <EmptyState
                icon={Workflow}
                title="暂无 Pipeline"
                text="从模板创建，串联多个 AI 专家"
              />
            }
          >
            {(pipeline) => (
              <PipelineRow
                key={pipeline.pipeline_id}
                pipeline={pipeline}
                store={store}
                current={pipeline === selected}
                onOpen={() => select(pipeline.pipeline_id)}
                onDelete={() => void remove(pipeline.pipeline_id)}
              />
            )}
          </RowList>
        )}
      </QueryView>
    </ListAndDetail>
  );
}
