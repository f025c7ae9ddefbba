export interface NamedAccount {
  name?: string;
  role?: 'admin' | 'kiv_staff';
  allowedSolutions?: string[];
  /** What this account sees of some solutions: "coming_soon", "draft" or "hidden". */
  solutionStatus?: Record<string, string>;
  refusal?: { status: number; detail: string; unverified?: true };
}

/** Addresses with a part to play. Any other signs in with a password of at least six characters. */
export const namedAccounts: Partial<Record<string, NamedAccount>> = {
  'demo@kiv.example': { name: '陈思远' },
  'admin@kiv.example': { name: '周管理', role: 'admin' },
  'staff@kiv.example': { name: '何编辑', role: 'kiv_staff' },
  'lawyer@kiv.example': { name: '林律师', allowedSolutions: ['law-firm', 'ip-agency'] },
  'preview@kiv.example': {
    name: '许预览',
    solutionStatus: {
      'agriculture-tech': 'coming_soon',
      'ip-agency': 'draft',
      'legacy-erp-ai': 'hidden',
    },
  },
  'unverified@kiv.example': {
    refusal: { status: 403, detail: '邮箱尚未验证，请先查收确认邮件', unverified: true },
  },
  'wrong@kiv.example': { refusal: { status: 401, detail: '邮箱或密码错误' } },
  'locked@kiv.example': {
    refusal: { status: 423, detail: '账户已锁定：密码连续输错 5 次，请 30 分钟后再试' },
  },
  'error@kiv.example': { refusal: { status: 500, detail: '服务暂时不可用，请稍后再试' } },
};
