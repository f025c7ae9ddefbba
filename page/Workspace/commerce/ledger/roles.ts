/*
 * Sets out which actions, tabs and brands each role gets. The label table comes first: its keys
 * supply both the permission type and the runtime list, from which the widest roles are built,
 * while the narrower ones name their permissions one by one. A role is found by comparing its id
 * with the stored `currentRole`, and an id that matches none gets the first role.
 */
import type { WorkspaceTabId } from '#page/solutions/tab-ids.ts';

/**
 * Labels aren't unique: `settlement:reconcile` and `erp:run_recon` read the same, so tell
 * permissions apart by key.
 */
export const BRAND_PERMISSION_LABELS = {
  'brand:create': '创建品牌',
  'brand:edit': '编辑品牌',
  'brand:delete': '删除品牌',
  'brand:view': '查看品牌',
  'settlement:create': '创建结算',
  'settlement:edit_status': '修改结算状态',
  'settlement:reconcile': '执行对账',
  'settlement:view': '查看结算',
  'settlement:print': '打印结算单',
  'erp:manage': '管理 ERP',
  'erp:import': '导入数据',
  'erp:run_recon': '执行对账',
  'scheduler:manage': '管理调度',
  'scheduler:execute': '手动执行',
  'report:view': '查看报表',
  'report:export': '导出报表',
  'audit:view': '查看审计日志',
  'settings:manage': '系统设置',
};

export type BrandPermission = keyof typeof BRAND_PERMISSION_LABELS;

/**
 * The owner holds this very array, so changing it in place would change that role too.
 */
export const BRAND_PERMISSIONS = Object.keys(BRAND_PERMISSION_LABELS) as BrandPermission[];

export interface BrandRole {
  id: string;
  name: string;
  description: string;
  allowedTabs: WorkspaceTabId[];
  permissions: BrandPermission[];
  /**
   * With 'assigned', a brand must be listed in `assignedBrandIds`; an empty list opens none.
   */
  brandScope: 'all' | 'assigned';
}

/**
 * Works by exclusion, so a newly labelled permission is granted unless withheld here: of 18, the
 * manager's four exceptions leave 14.
 */
const allBut = (...withheld: BrandPermission[]) =>
  BRAND_PERMISSIONS.filter((permission) => !withheld.includes(permission));

/**
 * Kept by hand: the compiler doesn't notice a tab id left out.
 */
const ALL_TABS: WorkspaceTabId[] = [
  'chat',
  'brands',
  'workflows',
  'scheduler',
  'erp-sync',
  'tools',
  'dashboard',
];

/** The owner comes first. */
export const brandRbacRoles: [BrandRole, ...BrandRole[]] = [
  {
    id: 'owner',
    name: '老板 / 所有者',
    description: '完全控制权，可看到所有品牌和所有功能',
    allowedTabs: ALL_TABS,
    permissions: BRAND_PERMISSIONS,
    brandScope: 'all',
  },
  {
    id: 'manager',
    name: '运营总监',
    description: '管理所有品牌，可创建结算但不能删除品牌',
    allowedTabs: ALL_TABS,
    permissions: allBut('brand:delete', 'erp:manage', 'scheduler:manage', 'settings:manage'),
    brandScope: 'all',
  },
  {
    id: 'operator',
    name: '品牌运营',
    description: '只能操作分配给自己的品牌，不能创建/删除品牌',
    allowedTabs: ['chat', 'brands', 'workflows', 'tools', 'dashboard'],
    permissions: [
      'brand:view',
      'settlement:create',
      'settlement:view',
      'settlement:print',
      'erp:import',
      'report:view',
    ],
    brandScope: 'assigned',
  },
  {
    id: 'accountant',
    name: '财务 / 结算专员',
    description: '专注结算和对账，可以看到所有品牌的财务数据',
    allowedTabs: ['chat', 'brands', 'erp-sync', 'dashboard'],
    permissions: [
      'brand:view',
      'settlement:create',
      'settlement:edit_status',
      'settlement:reconcile',
      'settlement:view',
      'settlement:print',
      'erp:import',
      'erp:run_recon',
      'report:view',
      'report:export',
      'audit:view',
    ],
    brandScope: 'all',
  },
  {
    id: 'viewer',
    name: '只读查看者',
    description: '只能查看仪表盘和报表，不能做任何修改',
    allowedTabs: ['chat', 'dashboard'],
    permissions: ['brand:view', 'settlement:view', 'report:view'],
    brandScope: 'all',
  },
];
