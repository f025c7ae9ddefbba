import { act } from 'react';
import { expect, test } from 'vitest';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { eventually, field, press, type } from '#page/testing/mount.tsx';
import { openPanel } from '#page/testing/open-panel.tsx';
import type { WorkspaceTabId } from '#page/solutions/tab-ids.ts';

const [FINANCE, BRANDS, INVEST] = [
  'finance-tax-service',
  'ecommerce-brand-service',
  'investment-research',
];

test.each<[tab: WorkspaceTabId, solution: string, way: string[], label: string]>([
  ['design-engine', 'law-firm', [], 'Markdown 内容'],
  ['neeq', FINANCE, ['挂牌条件评估'], '企业名称 *'],
  ['neeq', FINANCE, ['财税专项问答'], '您的问题'],
  ['consolidated', FINANCE, ['新建项目'], '项目名称 *'],
  ['ipo-prep', FINANCE, ['新建项目'], '拟上市公司名称 *'],
  ['audit-report', FINANCE, [], '会计师事务所'],
  ['brands', BRANDS, ['添加品牌'], '品类'],
  // Also what is no number yet.
  ['brands', BRANDS, ['添加品牌'], '固定月费 (元)'],
  ['scout', BRANDS, ['录入标的'], '公司名称 *'],
  ['portfolio', INVEST, ['新建组合'], '名称'],
  ['tasks', 'law-firm', ['新建任务'], '标题'],
  ['documents', FINANCE, ['新建'], '内容'],
  ['documents', FINANCE, [], '搜索文档'],
  ['documents', 'law-firm', [], '搜索文件'],
  ['dashboard', BRANDS, [], '搜索模板'],
  ['designer', BRANDS, [], '画布名称'],
  ['knowledge-graph', INVEST, [], '搜索节点'],
  ['research', INVEST, [], '股票代码'],
  ['opportunity-discovery', INVEST, [], '主题'],
  ['torva-export', INVEST, [], '股票代码'],
  ['distill-scheduler', INVEST, [], '股票代码'],
])('%s (%s): what was typed is there after a look at another tab', async (...row) => {
  const [tab, solution, way, label] = row;
  const lookAway = await openPanel(tab, solution);
  for (const button of way) await press(button);
  // The code of some forms is fetched when they open.
  const text = async (): Promise<string> => {
    await eventually(() => void field(label));
    return field(label).value;
  };
  const before = await text();
  await type(label, '写了一半');
  await lookAway();
  expect(await text()).toBe('写了一半');

  await act(async () => useAuthStore.getState().setUser({ name: '乙', email: 'b@kiv.example' }));
  await lookAway();
  for (const button of way) await press(button);
  expect(await text()).toBe(before);
});
