/*
 * Gives each account its own copy of the example notices and keeps track of which are read. The
 * list and both marking routes work on the same `notices` records, where the flag is changed in
 * place.
 */
import { accountRecords, hoursAgo } from '#local-service/core/records.ts';
import { routes } from '#local-service/http/routes.ts';

/**
 * `age` is in hours; the newest stands first, and the list keeps this order.
 */
const samples: [type: string, channel: string, title: string, message: string, age: number][] = [
  ['contract_expiring', 'db', '服务合同还有 14 天到期', '示例制造有限公司的年度顾问合同', 1],
  ['invoice_issued', 'email', '发票已开具', '¥12,800.00，已发往财务邮箱', 5],
  ['contract_customer_signed', 'sms', '客户已签约', '青禾贸易的代理记账合同', 26],
  ['subaccount_role_assigned', 'db', '你被分配为顾问', '现在可以处理律所方案里的案件', 72],
];

const notices = accountRecords('notices', {
  key: 'id',
  missing: '通知不存在',
  // The ids come from the position, `notice-1` first, and are the same in each account. The test
  // relies on that.
  seed: () =>
    samples.map(([type, channel, title, message, age], i) => ({
      id: `notice-${i + 1}`,
      type,
      channel,
      title: `${title}（演示）`,
      message,
      is_read: false,
      created_at: hoursAgo(age),
    })),
});

export const noticeRoutes = routes({
  'GET /api/v1/account/notifications': (request) => ({
    notifications: notices(request).all.slice(0, Number(request.query.get('limit') ?? 30)),
  }),
  'POST /api/v1/account/notifications/{id}/read': (request) => {
    // Nothing is written back, so `get` must hand out the kept record itself. The handler returns
    // nothing, which is sent as `{}`.
    notices(request).get(request.path.id).is_read = true;
  },
  'POST /api/v1/account/notifications/mark-all-read': (request) => {
    for (const notice of notices(request).all) notice.is_read = true;
  },
});
