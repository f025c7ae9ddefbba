/*
 * Works out profit and return from fixed figures for two views: an account's own business and, for
 * staff, all roles together. `figures` does the sums for a single row as well as for the total.
 */
import { HttpError, routes, type ApiRequest } from '#local-service/http/routes.ts';

const period = '近 30 天';

const roles: [role: string, display: string, revenue: number, cost: number, users: number][] = [
  ['owner', '企业主', 186_400, 61_200, 42],
  ['professional', '专业顾问', 98_600, 54_800, 67],
  ['trial', '试用用户', 5600, 8000, 153],
];

/**
 * Revenue 24,800 at cost 9,600 gives profit 15,200 and about 158.3 percent. A loss comes out
 * negative: 5,600 at 8,000 is -30 percent. The cost must not be zero.
 */
const figures = (revenue: number, cost: number) => ({
  revenue,
  cost,
  profit: revenue - cost,
  roi_percent: ((revenue - cost) / cost) * 100,
});

/**
 * The answer to staff who ask for their own figures is `success: false` with status 200, not an
 * error.
 */
const isStaff = ({ account }: ApiRequest) => ['admin', 'kiv_staff'].includes(account.role);

/** Staff run no business of their own, so they get to see all users' figures. */
export const roiRoutes = routes({
  'GET /api/v1/admin/entrepreneur-roi/my': (request) =>
    isStaff(request)
      ? { success: false }
      : { success: true, demo: true, data: { ...figures(24_800, 9600), period } },
  'GET /api/v1/admin/entrepreneur-roi/dashboard': (request) => {
    if (!isStaff(request)) throw new HttpError(403, '仅限工作人员查看');
    const rows = roles.map(([role, role_display, revenue, cost, user_count]) => ({
      role,
      role_display,
      user_count,
      ...figures(revenue, cost),
    }));
    const sum = (key: 'revenue' | 'cost') => rows.reduce((total, row) => total + row[key], 0);
    // The total return is taken from the sums, not as a mean of the roles' percentages: 290,600 at
    // 124,000 gives about 134.4 percent.
    const all = figures(sum('revenue'), sum('cost'));
    return {
      success: true,
      demo: true,
      data: {
        total_revenue: all.revenue,
        total_cost: all.cost,
        total_profit: all.profit,
        overall_roi: all.roi_percent,
        roles: rows,
        period,
      },
    };
  },
});
