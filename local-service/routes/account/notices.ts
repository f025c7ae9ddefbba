import { routes, type Ask } from '../../http/routes.ts';

const HOUR = 3600_000;

const notices: [type: string, channel: string, title: string, message: string, hoursAgo: number][] =
  [
    [
      'contract_expiring',
      'db',
      '服务合同还有 14 天到期',
      '示例制造有限公司的年度顾问合同（演示）',
      1,
    ],
    ['invoice_issued', 'email', '发票已开具', '¥12,800.00，已发往财务邮箱（演示）', 5],
    ['contract_customer_signed', 'sms', '客户已签约', '青禾贸易的代理记账合同（演示）', 26],
    [
      'subaccount_role_assigned',
      'db',
      '你被分配为顾问',
      '现在可以处理律所方案里的案件（演示）',
      72,
    ],
  ];

const readBy = ({ service }: Ask, id: string) => service.shelf.of<true>(`notices-read:${id}`);

export const noticeRoutes = routes({
  'GET /api/v1/account/notifications': (ask) => {
    const read = readBy(ask, ask.account!.id);
    const notifications = notices.map(([type, channel, title, message, hoursAgo], i) => ({
      id: `notice-${i + 1}`,
      type,
      channel,
      title,
      message,
      is_read: `notice-${i + 1}` in read,
      created_at: new Date(Date.now() - hoursAgo * HOUR).toISOString(),
    }));
    return { notifications: notifications.slice(0, Number(ask.query.get('limit') ?? 30)) };
  },
  'POST /api/v1/account/notifications/{id}/read': (ask) => {
    readBy(ask, ask.account!.id)[ask.path.id] = true;
  },
  'POST /api/v1/account/notifications/mark-all-read': (ask) => {
    for (const i of notices.keys()) readBy(ask, ask.account!.id)[`notice-${i + 1}`] = true;
  },
});
