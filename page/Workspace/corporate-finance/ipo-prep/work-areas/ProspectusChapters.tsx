/*
 * Lists the prospectus chapters of one project with the share that is finished, and lets an AI
 * draft be made for a single chapter. The status of a chapter decides two things separately:
 * whether it counts as done, and whether it may still be drafted. A finished draft names the
 * project's work areas in its reloads, so the list, the count and the dashboard can show the new
 * status.
 */
import { BookOpen, Sparkles } from 'lucide-react';
import { Table, type Column } from '#page/ui/data/Table.tsx';
import { useKeptMutation } from '#page/session/kept.ts';
import { useQuery } from '#page/service/queries/query.ts';
import { QueryView } from '#page/service/queries/QueryView.tsx';
import { Button } from '#page/ui/actions/Button.tsx';
import { Progress } from '#page/ui/data/Progress.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { RefreshButton } from '../../shared/RefreshButton.tsx';
import { workAreasKey } from '../api.ts';
import { draftProspectusSection, prospectusQuery, type ProspectusSection } from './api.ts';
import { ItemStatus, WorkAreaHeader, type WorkAreaProps } from './parts.tsx';

/** Somebody has signed these off: a new draft must not replace them. */
const SIGNED_OFF = new Set(['final', 'reviewed', 'approved']);
/**
 * A completed chapter counts as done but is not signed off: it adds to the progress and yet keeps
 * its draft button.
 */
const isDone = ({ status }: ProspectusSection) => SIGNED_OFF.has(status) || status === 'completed';

/**
 * A function and not a constant, because the draft button needs the project id, which the code
 * here does not take from the row.
 */
const columnsFor = (projectId: string): Column<ProspectusSection>[] => [
  { head: '章', figure: true, cell: ({ chapter_no }) => chapter_no || '-' },
  { head: '标题', long: 'cut', cell: ({ title }) => title || '-' },
  { head: '状态', cell: ({ status, is_demo }) => <ItemStatus status={status} is_demo={is_demo} /> },
  {
    head: '起草',
    // For a signed-off chapter this gives false, which React draws as nothing.
    cell: (chapter) =>
      !SIGNED_OFF.has(chapter.status) && <DraftButton projectId={projectId} chapter={chapter} />,
  },
];

export function ProspectusChapters({ project, onBack }: WorkAreaProps) {
  const chapters = useQuery(prospectusQuery(project.id));
  // With 1 of 12 chapters done the note reads 1/12 and the bar gets 8.33 percent. The division
  // takes place only in the branch for a list with rows, so it never divides by 0.
  const done = chapters.data?.filter(isDone).length ?? 0;
  return (
    <Panel width="reading">
      <WorkAreaHeader
        title="招股书章节"
        note={chapters.data && `${done}/${chapters.data.length} 章完成`}
        onBack={onBack}
      >
        <RefreshButton query={chapters} />
      </WorkAreaHeader>
      <QueryView query={chapters} errorTitle="章节加载失败">
        {(loaded) =>
          loaded.length === 0 ? (
            <EmptyState icon={BookOpen} title="暂无章节，请先在项目仪表盘点击「招股书初始化」" />
          ) : (
            <div className="space-y-3">
              <Progress label="已完成的章节" percent={(done / loaded.length) * 100} />
              <Card flush>
                <Table
                  label="招股书章节"
                  columns={columnsFor(project.id)}
                  rows={loaded}
                  rowKey={({ id }) => id}
                />
              </Card>
            </div>
          )
        }
      </QueryView>
    </Panel>
  );
}

/**
 * A component for each row, since a hook cannot be called from the cell function for a varying
 * number of rows.
 */
function DraftButton({ projectId, chapter }: { projectId: string; chapter: ProspectusSection }) {
  // The chapter id in the key gives each row its own request and busy state, so several chapters
  // can be drafted side by side.
  const draft = useKeptMutation(`ipo/${projectId}/chapters/${chapter.id}`, {
    mutationFn: () => draftProspectusSection(projectId, chapter),
    // Names the chapter, because with several drafts under way a plain success would not tell
    // which one is ready.
    onSuccess: () => addToast(`第${chapter.chapter_no}章 AI 草稿生成成功`, 'success'),
    reloads: [workAreasKey(projectId)],
  });
  return (
    <Button
      size="small"
      look="quiet"
      icon={Sparkles}
      aria-label={`AI 起草第${chapter.chapter_no}章`}
      busy={draft.isPending}
      onClick={() => draft.mutate()}
    >
      AI
    </Button>
  );
}
