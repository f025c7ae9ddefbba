/*
 * Shows the audit projects as a scrolling list from which one is picked. It keeps no state: the
 * parent passes the selection in and hears of a pick through `onSelect`.
 */
import { FolderOpen } from 'lucide-react';
import { GrowingList } from '#page/ui/data/GrowingList.tsx';
import { lookUp } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { ListRow } from '#page/ui/layout/ListRow.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { StatusKey } from '../shared/StatusKey.tsx';
import type { AuditProject } from './api.ts';
import { AUDIT_STATUS_TONES, AUDIT_TYPE_LABELS } from './labels.ts';

interface Props {
  projects: AuditProject[];
  /**
   * Matched to the rows by id and not by identity, so a project object kept from an earlier load
   * still marks its row. If its id is no longer listed, no row is marked.
   */
  selected: AuditProject | undefined;
  onSelect: (project: AuditProject) => void;
}

export function AuditProjectList({ projects, selected, onSelect }: Props) {
  if (projects.length === 0)
    return (
      <EmptyState
        icon={FolderOpen}
        title="暂无审计项目"
        text="审计项目在服务中建立，建立后点击右上角刷新即可选择"
      />
    );
  // Gaps in a project's data don't break its row: an empty name becomes a dash, an empty year
  // leaves its column blank, and an audit type without a label is shown as the raw word.
  return (
    <Card flush>
      <ul className="max-h-56 overflow-y-auto p-1">
        <GrowingList items={projects}>
          {(project) => (
            <ListRow
              key={project.id}
              current={project.id === selected?.id}
              onOpen={() => onSelect(project)}
            >
              <span className="flex items-center gap-4">
                <span className="flex-1 truncate">{project.name || '—'}</span>
                <span className="text-muted tabular-nums">
                  {project.fiscal_year && `${project.fiscal_year}年`}
                </span>
                <span className="min-w-16 text-muted">
                  {lookUp(AUDIT_TYPE_LABELS, project.audit_type) ?? project.audit_type}
                </span>
                <span className="min-w-20 text-right">
                  <StatusKey status={project.status} tones={AUDIT_STATUS_TONES} />
                </span>
              </span>
            </ListRow>
          )}
        </GrowingList>
      </ul>
    </Card>
  );
}
