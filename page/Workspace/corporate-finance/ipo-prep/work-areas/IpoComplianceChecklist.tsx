/*
 * Lists the compliance checks of one project with filters for category and status, and starts the
 * AI scoring. The filters go into the query, so the service does the narrowing and the table shows
 * its answer as it comes. Scoring names the project's work areas in its reloads, which is how new
 * results reach this list and the figures on the dashboard. What an empty list means depends on
 * whether a filter is set.
 */
import { ShieldCheck, Sparkles, TriangleAlert } from 'lucide-react';
import { Table, type Column } from '#page/ui/data/Table.tsx';
import { useKeptMutation } from '#page/session/kept.ts';
import { useQuery } from '#page/service/queries/query.ts';
import { QueryView } from '#page/service/queries/QueryView.tsx';
import { Button } from '#page/ui/actions/Button.tsx';
import { FieldGrid } from '#page/ui/fields/Field.tsx';
import { SelectField } from '#page/ui/fields/SelectField.tsx';
import { useForm } from '#page/ui/fields/use-form.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { RefreshButton } from '../../shared/RefreshButton.tsx';
import { StatusKey, statusWord } from '../../shared/StatusKey.tsx';
import { workAreasKey } from '../api.ts';
import { complianceQuery, runComplianceAiScore, type IpoComplianceItem } from './api.ts';
import { filterOptions, ItemStatus, WorkAreaHeader, type WorkAreaProps } from './parts.tsx';

/**
 * The empty value means no filter on the status. The others are the raw status values sent with
 * the query, while statusWord supplies the words to show.
 */
const STATUS_OPTIONS = [
  { value: '', label: '全部状态' },
  ...['pending', 'pass', 'issue', 'fail'].map((value) => ({ value, label: statusWord(value) })),
];

/**
 * Rows may lack some of their texts, so the cells fall back or leave a part out.
 */
const COLUMNS: Column<IpoComplianceItem>[] = [
  { head: '状态', cell: ({ status, is_demo }) => <ItemStatus status={status} is_demo={is_demo} /> },
  {
    head: '检查项',
    long: 'wrap',
    // The name falls back to the title and then to a dash. The warning line appears only when
    // there is a finding.
    cell: ({ item_name, title, category, finding }) => (
      <>
        <p>{item_name || title || '-'}</p>
        <p className="text-caption text-muted">{category}</p>
        {finding && (
          <p className="flex gap-1 text-caption text-orange">
            <TriangleAlert aria-hidden className="mt-0.5 size-3.5 shrink-0" />
            {finding}
          </p>
        )}
      </>
    ),
  },
  {
    head: '严重程度',
    // A check without a severity leaves the cell empty. Of the rest, critical and major have tones
    // of their own and any other value takes the tone of a warning.
    cell: ({ severity }) =>
      severity && (
        <StatusKey
          status={severity}
          tones={{ critical: 'bad', major: 'orange' }}
          otherwise="warn"
        />
      ),
  },
];

export function IpoComplianceChecklist({ project, onBack }: WorkAreaProps) {
  // Both start empty, so the first request asks for the full list.
  const { values: filters, field } = useForm({ category: '', status: '' });
  // A change of either filter makes a different query; nothing is filtered in the browser.
  const items = useQuery(complianceQuery(project.id, filters));
  // The key has its own ending, so scoring and the initialisation of the same area do not share a
  // pending state.
  const score = useKeptMutation(`ipo/${project.id}/compliance/score`, {
    mutationFn: () => runComplianceAiScore(project.id),
    onSuccess: () => addToast('AI 评分完成', 'success'),
    reloads: [workAreasKey(project.id)],
  });
  // Only the categories of the loaded rows are known here. When the filters leave no rows this is
  // empty, so the chosen category is handed to filterOptions as well, and the select can still
  // show it.
  const categories = (items.data ?? []).map(({ category }) => category).toSorted();
  // With a filter set, an empty list says nothing about the project, so the user is told that
  // nothing matches. Only without filters is the advice to initialise the checks right.
  const emptyText =
    filters.category || filters.status
      ? '没有符合筛选条件的检查项'
      : '暂无数据，请先在项目仪表盘点击「初始化」生成检查项';

  return (
    <Panel width="reading">
      <WorkAreaHeader
        title="合规检查项"
        note={items.data && `${items.data.length} 项`}
        onBack={onBack}
      >
        <RefreshButton query={items} />
        <Button
          look="primary"
          icon={Sparkles}
          busy={score.isPending}
          onClick={() => score.mutate()}
        >
          AI 评分
        </Button>
      </WorkAreaHeader>
      <div className="space-y-3">
        <FieldGrid>
          <SelectField
            label="类别"
            labelHidden
            options={filterOptions('全部类别', categories, filters.category)}
            {...field('category')}
          />
          <SelectField label="状态" labelHidden options={STATUS_OPTIONS} {...field('status')} />
        </FieldGrid>
        <QueryView query={items} errorTitle="检查项加载失败">
          {(loaded) =>
            loaded.length === 0 ? (
              <EmptyState icon={ShieldCheck} title={emptyText} />
            ) : (
              <Card flush>
                <Table label="合规检查项" columns={COLUMNS} rows={loaded} rowKey={({ id }) => id} />
              </Card>
            )
          }
        </QueryView>
      </div>
    </Panel>
  );
}
