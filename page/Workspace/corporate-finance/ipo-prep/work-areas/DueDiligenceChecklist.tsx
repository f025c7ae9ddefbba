/*
 * Shows the due diligence items of one project, which can be narrowed to one module, and lets the
 * user initialise the list from here. The chosen module is part of the query, so a new choice asks
 * the service again instead of filtering the loaded rows. The module options in turn are drawn
 * from the loaded items, which is why the select needs care while a filter is on or data is being
 * replaced.
 */
import { ClipboardList } from 'lucide-react';
import { useState } from 'react';
import { Table, type Column } from '#page/ui/data/Table.tsx';
import { useKeptMutation } from '#page/session/kept.ts';
import { useQuery } from '#page/service/queries/query.ts';
import { QueryView } from '#page/service/queries/QueryView.tsx';
import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { FieldGrid } from '#page/ui/fields/Field.tsx';
import { SelectField } from '#page/ui/fields/SelectField.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { RefreshButton } from '../../shared/RefreshButton.tsx';
import { runIpoInitialise, workAreasKey } from '../api.ts';
import { dueDiligenceQuery, type DueDiligenceItem } from './api.ts';
import { filterOptions, ItemStatus, WorkAreaHeader, type WorkAreaProps } from './parts.tsx';

/**
 * Shown only as badges in the empty state, to tell what an initialisation will bring. The filter
 * does not use this list.
 */
const DUE_DILIGENCE_MODULES = [
  '法律',
  '财务',
  '业务',
  '税务',
  '知识产权',
  '人力',
  '环保',
  '数据合规',
];

const COLUMNS: Column<DueDiligenceItem>[] = [
  { head: '状态', cell: ({ status }) => <ItemStatus status={status} /> },
  {
    head: '核查事项',
    long: 'wrap',
    // Both prefixes are dropped for display only. An item such as "[环保] 核查环评批复" loses its leading
    // bracket, and the module DD::环保 reads 环保; the filter goes on using the full module id.
    cell: ({ item, module_id, output }) => (
      <>
        <p>{item.replace(/^\[[^\]]*]\s*/, '') || '-'}</p>
        <p className="text-caption text-muted">{`${module_id.replace(/^DD::/, '')} · 产出：${output || '—'}`}</p>
      </>
    ),
  },
  { head: '要求', cell: ({ priority }) => priority === 'high' && <Badge tone="bad">必查</Badge> },
];

export function DueDiligenceChecklist({ project, onBack }: WorkAreaProps) {
  // The empty text stands for all modules.
  const [module, setModule] = useState('');
  const checklist = useQuery(dueDiligenceQuery(project.id, module));
  // The same key as the dashboard's button for this area, since both start the same request for
  // the same project.
  const initialise = useKeptMutation(`ipo/${project.id}/due-diligence/init`, {
    mutationFn: () => runIpoInitialise(project.id, 'due-diligence/init'),
    onSuccess: (message) => addToast(message || '尽调清单初始化完成', 'success'),
    reloads: [workAreasKey(project.id)],
  });
  const { data, isPlaceholderData } = checklist;
  // Before the first answer data is undefined, and a Set made of undefined is empty. Afterwards
  // each module appears once, in the order of its first item.
  const modules = [...new Set(data?.items.map(({ module_id }) => module_id))];

  // The select is left out when there is just one module to choose. A chosen module must keep it
  // in place, or the filter could not be taken off again; so must placeholder data, which may
  // still be the narrowed list after the filter was cleared.
  return (
    <Panel width="reading">
      <WorkAreaHeader
        title="尽职调查清单"
        note={data && `${data.total} 项 · ${data.completed} 完成`}
        onBack={onBack}
      >
        <RefreshButton query={checklist} />
        <Button look="primary" busy={initialise.isPending} onClick={() => initialise.mutate()}>
          初始化
        </Button>
      </WorkAreaHeader>
      <div className="space-y-3">
        {(modules.length > 1 || module || isPlaceholderData) && (
          <FieldGrid>
            <SelectField
              label="模块"
              labelHidden
              options={filterOptions('全部模块', modules, module)}
              value={module}
              onChange={setModule}
            />
          </FieldGrid>
        )}
        <QueryView query={checklist} errorTitle="尽调清单加载失败">
          {({ items }) =>
            items.length === 0 ? (
              <EmptyState
                icon={ClipboardList}
                title="尚无尽调清单，点击「初始化」生成 8 模块完整清单"
              >
                {DUE_DILIGENCE_MODULES.map((name) => (
                  <Badge key={name}>{name}</Badge>
                ))}
              </EmptyState>
            ) : (
              <Card flush>
                <Table
                  label="尽职调查清单"
                  columns={COLUMNS}
                  rows={items}
                  rowKey={({ id }) => id}
                />
              </Card>
            )
          }
        </QueryView>
      </div>
    </Panel>
  );
}
