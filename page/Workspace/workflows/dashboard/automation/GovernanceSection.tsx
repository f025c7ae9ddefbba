/*
 * Shows the audit log and the team's roles next to each other, each only if it has entries. Both
 * lists come from the tab, and one that is undefined counts as empty. The engine's words for
 * actions, resources and roles are turned into icons and labels through the tables below, so a new
 * word needs an entry there to get a look of its own.
 */
import {
  Ban,
  CircleCheck,
  CircleX,
  ClipboardList,
  FileText,
  KeyRound,
  Lock,
  Plus,
  ThumbsDown,
  ThumbsUp,
  type LucideIcon,
} from 'lucide-react';
import { createElement } from 'react';
import { Avatar } from '#page/ui/data/Avatar.tsx';
import { GrowingList } from '#page/ui/data/GrowingList.tsx';
import { StateBadge, type StateLooks } from '#page/ui/data/StateBadge.tsx';
import { firstCharacters, formatShortDateTime, lookUp } from '#page/ui/format/index.ts';
import { Section } from '#page/ui/layout/Section.tsx';
import type { AuditEntry, RbacMember } from '../../engine/records.ts';
import { Rows } from '#page/ui/layout/Rows.tsx';
import { Row, SideBySide } from '../layout.tsx';

const ACTION_ICONS: Record<string, LucideIcon> = {
  'workflow.created': Plus,
  'workflow.completed': CircleCheck,
  'workflow.failed': CircleX,
  'workflow.cancelled': Ban,
  'deliverable.added': FileText,
  'approval.approved': ThumbsUp,
  'approval.rejected': ThumbsDown,
  'rbac.role_assigned': KeyRound,
  'rbac.role_revoked': Lock,
};
/**
 * A workflow and an instance read the same to the user. A type that is missing here is shown as
 * the engine wrote it.
 */
const RESOURCES = {
  workflow: '工作流',
  instance: '工作流',
  template: '模板',
  deliverable: '交付物',
  approval: '审批',
  rbac: '权限',
  webhook: '触发器',
};
/**
 * Checked against StateLooks without being widened to it, so the role names stay known to the
 * compiler.
 */
const ROLES = {
  admin: { label: '管理员', tone: 'bad' },
  operator: { label: '操作员', tone: 'info' },
  viewer: { label: '查看者', tone: 'neutral' },
  auditor: { label: '审计员', tone: 'warn' },
} satisfies StateLooks;

/**
 * The words come from the engine, and one like toString would make a plain index return a member
 * that objects inherit. An action without an entry gets the clipboard.
 */
const AuditActionIcon = ({ action }: { action: string }) =>
  createElement(lookUp(ACTION_ICONS, action) ?? ClipboardList, { 'aria-hidden': true });

function AuditRow({ entry }: { entry: AuditEntry }) {
  const { actor_id, resource_type, resource_id } = entry;
  // The type and the first 12 characters of the id: instance and wfi-20261228-001 become
  // 工作流/wfi-20261228. An empty half is dropped before joining, so that no slash is left dangling.
  const resource = [
    lookUp(RESOURCES, resource_type) ?? resource_type,
    firstCharacters(resource_id, 12),
  ];
  // An entry without a description is titled with the raw action.
  return (
    <Row
      mark={<AuditActionIcon action={entry.action} />}
      title={entry.description || entry.action}
      note={`${actor_id} · ${resource.filter(Boolean).join('/')}`}
    >
      {formatShortDateTime(entry.timestamp)}
    </Row>
  );
}

interface GovernanceSectionProps {
  auditLogs: AuditEntry[] | undefined;
  members: RbacMember[] | undefined;
}

/** Who did what, and who may. */
export function GovernanceSection({ auditLogs = [], members = [] }: GovernanceSectionProps) {
  // A member is keyed by assignment and not by user, so one user with two roles gets two rows. The
  // note counts the permissions and does not list them.
  return (
    <SideBySide>
      {auditLogs.length > 0 && (
        <Section title="审计日志" note="— 操作追溯">
          <Rows>
            <GrowingList items={auditLogs}>
              {(entry) => <AuditRow key={entry.entry_id} entry={entry} />}
            </GrowingList>
          </Rows>
        </Section>
      )}
      {members.length > 0 && (
        <Section title="团队成员" note="— 角色权限">
          <Rows>
            <GrowingList items={members}>
              {({ assignment_id, user_id, role, permissions }) => (
                <Row
                  key={assignment_id}
                  mark={<Avatar name={user_id} letters={2} />}
                  title={user_id}
                  note={`${permissions.length} 项权限`}
                >
                  <StateBadge looks={ROLES} state={role} />
                </Row>
              )}
            </GrowingList>
          </Rows>
        </Section>
      )}
    </SideBySide>
  );
}
