/*
 * Lists the engine's canvases and workflow templates, and switches to CanvasView once one is open.
 * Creating, opening and importing each build a loader and hand it to `enter`, which runs one at a
 * time; what the loader returns becomes `shown`, and that alone decides between lists and canvas.
 * Leaving the canvas clears `shown` and brings the lists back. The template section appears only
 * when its request has failed or has brought at least one template.
 */
import { Workflow } from 'lucide-react';
import { useState } from 'react';
import { useKept, useKeptMutation } from '#page/session/kept.ts';
import { reload, useQuery } from '#page/service/queries/query.ts';
import { QueryView } from '#page/service/queries/QueryView.tsx';
import { Button } from '#page/ui/actions/Button.tsx';
import { TileButton } from '#page/ui/actions/TileButton.tsx';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { GrowingList } from '#page/ui/data/GrowingList.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import type { TabPanelProps } from '#page/Workspace/shared/panel-props.ts';
import {
  createDesignerCanvas,
  fetchDesignerCanvas,
  fetchWorkflowTemplates,
  listDesignerCanvases,
} from '../engine/client.ts';
import type { WorkflowTemplate } from '../engine/records.ts';
import { CanvasView, type ShownCanvas } from './CanvasView.tsx';
import { layOutTemplate } from './geometry.ts';

/**
 * Shared by both lists: as many columns of at least 14rem as the width allows.
 */
const TILES = 'grid grid-cols-[repeat(auto-fill,minmax(14rem,1fr))] gap-2';

function TemplateNote({ steps, schedule }: WorkflowTemplate) {
  return (
    <>
      {steps.length} 步骤
      {schedule && (
        <span className="ml-2">
          <Emoji>🕐</Emoji> {schedule}
        </span>
      )}
    </>
  );
}

/** The engine's canvases, and its templates as diagrams. */
export function WorkflowDesignerPanel({ solution }: TabPanelProps) {
  // The panel works with the solution's first agent only, and with `finance` when the solution has
  // none.
  const agent = solution.agents[0]?.id ?? 'finance';
  // Undefined means that the lists are shown.
  const [shown, setShown] = useState<ShownCanvas>();
  const [newName, setNewName] = useKept('designer/name', '');
  // The agent is part of the key, so the lists of different agents are cached apart.
  const canvases = useQuery({
    queryKey: ['designer', 'canvases', agent],
    queryFn: () => listDesignerCanvases(agent),
  });
  const templates = useQuery({
    queryKey: ['designer', 'templates', agent],
    queryFn: () => fetchWorkflowTemplates(agent),
  });

  // One way in at a time: a double click must not make two canvases.
  const entering = useKeptMutation('designer/entering', {
    // The mutation is given the loader itself as its variable. That way all three ways in share
    // one pending flag, which separate mutations would not.
    mutationFn: (load: () => Promise<ShownCanvas | undefined>) => load(),
    // A loader that returns undefined leaves the user at the lists.
    onSuccess: (loaded) => setShown(loaded),
  });
  const enter = (load: () => Promise<ShownCanvas | undefined>) => {
    // A click while another entry is under way is dropped, not queued.
    if (!entering.isPending) entering.mutate(load);
  };
  /** Also a failed request may have made it: that is seen before anyone repeats it. */
  const create = (name: string) =>
    createDesignerCanvas(agent, name).finally(() => reload(['designer', 'canvases']));
  const createCanvas = () => {
    // Needed besides the disabled button, because the Enter key in the text field calls this
    // directly. A name of nothing but spaces counts as empty.
    if (!newName.trim()) return;
    enter(async () => {
      const canvas = await create(newName.trim());
      // Comes after the awaited request, so the typed name is still there to try again when
      // creating fails.
      setNewName('');
      // A service that doesn't say what it has made: then it is in the list.
      return canvas.canvas_id ? { canvas } : undefined;
    });
  };
  // The list holds only a count of nodes, so the whole canvas is fetched before it is shown.
  const openCanvas = (id: string) =>
    enter(async () => ({ canvas: await fetchDesignerCanvas(agent, id) }));
  const importTemplate = (template: WorkflowTemplate) =>
    enter(async () => {
      const name = `${template.name} (可视化)`;
      // An import does create a canvas in the engine, under the template's name with a suffix, so
      // importing the same template twice asks for two.
      const made = await create(name);
      // The order matters: the engine's answer comes first, its name is kept unless it is empty,
      // and the layout made from the template comes last so that it wins over the same fields in
      // the answer.
      const canvas = { ...made, name: made.name || name, ...layOutTemplate(template, agent) };
      // The drawn nodes come from the layout and not from the engine, so the view must neither
      // validate nor export them.
      return { canvas, preview: true };
    });

  // Has to stay below the hooks, which React needs to be called in the same order on every render.
  // It also means that the lists' queries stay in use while a canvas is open.
  if (shown) return <CanvasView agent={agent} {...shown} onLeave={() => setShown(undefined)} />;
  return (
    <Panel>
      <PageHeader
        title="工作流设计器"
        note="以流程图查看工作流。节点可拖动，位置保存在本机；步骤不能在这里增删或运行"
      >
        <TextField
          label="画布名称"
          labelHidden
          placeholder="新画布名称..."
          value={newName}
          onChange={setNewName}
          onEnter={createCanvas}
        />
        <Button
          look="primary"
          disabled={!newName.trim() || entering.isPending}
          onClick={createCanvas}
        >
          + 新建
        </Button>
      </PageHeader>
      <Section title="已有画布">
        <QueryView query={canvases} errorTitle="画布加载失败">
          {(all) =>
            all.length === 0 ? (
              <EmptyState icon={Workflow} title="暂无画布，创建一个或从模板导入" />
            ) : (
              <div className={TILES}>
                <GrowingList items={all} of="div">
                  {({ canvas_id, name, nodes }) => (
                    <TileButton
                      key={canvas_id}
                      label={name}
                      note={`${nodes} 个节点`}
                      onClick={() => openCanvas(canvas_id)}
                    />
                  )}
                </GrowingList>
              </div>
            )
          }
        </QueryView>
      </Section>
      {(templates.isError || Boolean(templates.data?.length)) && (
        <Section title="从模板导入">
          <QueryView query={templates} errorTitle="模板加载失败">
            {(all) => (
              <div className={TILES}>
                <GrowingList items={all} of="div">
                  {(template) => (
                    <TileButton
                      key={template.id}
                      label={template.name}
                      note={<TemplateNote {...template} />}
                      onClick={() => importTemplate(template)}
                    />
                  )}
                </GrowingList>
              </div>
            )}
          </QueryView>
        </Section>
      )}
    </Panel>
  );
}
