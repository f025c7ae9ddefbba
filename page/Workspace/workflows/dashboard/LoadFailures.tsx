import { failureText } from '#page/service/errors.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import type { DashboardData } from './use-dashboard.ts';

const PARTS = [
  ['dashboard', '工作流概览'],
  ['approvals', '待审批'],
  ['templates', '工作流模板'],
  ['schedules', '定时工作流'],
  ['crossWorkflows', '跨 Agent 编排'],
  ['roi', 'ROI'],
  ['sla', 'SLA 监控'],
  ['analytics', '工作流分析'],
  ['recommendations', '智能推荐'],
  ['prediction', 'ROI 预测'],
  ['webhooks', 'Webhook 触发器'],
  ['auditLogs', '审计日志'],
  ['members', '团队成员'],
  ['notifications', '通知'],
] as const;

const NAMED_AT_MOST = 3;

/** A part that could not be loaded is left out; one line says so, lest it pass for having nothing to show. */
export function LoadFailures({ data }: { data: DashboardData }) {
  const failed = PARTS.filter(([part]) => data[part].isError);
  const queries = failed.map(([part]) => data[part]);
  if (failed.length === 0) return null;
  // The overview goes along: its good answer keeps retries of one broken part from pausing the whole engine.
  const retry = () =>
    new Set([data.dashboard, ...queries]).forEach(({ refetch }) => void refetch());
  const names = failed.slice(0, NAMED_AT_MOST).map(([, name]) => name);
  return (
    <Notice
      tone="warn"
      action={
        <Button
          size="small"
          look="quiet"
          busy={queries.some(({ isFetching }) => isFetching)}
          onClick={retry}
        >
          重试
        </Button>
      }
    >
      {names.join('、')}
      {failed.length > NAMED_AT_MOST && `等${failed.length}项`}加载失败：
      {failureText(queries[0]?.error)}
    </Notice>
  );
}
