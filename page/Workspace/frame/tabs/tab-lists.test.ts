import { expect, test } from 'vitest';
import type { WorkspaceTabId } from '#page/solutions/tab-ids.ts';
import { sidebarTabs, workScreenTabs } from './tab-lists.ts';
import { getTabMeta, TAB_META } from './tab-meta.ts';

const lawFirm = {
  hasAllTabs: true as const,
  enabledTabs: ['today', 'approvals', 'chat'] as WorkspaceTabId[],
};

test('the header adds what every solution has, and more where the solution lacks them', () => {
  expect(workScreenTabs(lawFirm)).toEqual([
    'today',
    'approvals',
    'chat',
    'account',
    'knowledge-base',
  ]);
  expect(workScreenTabs({})).toEqual([
    'approvals',
    'account',
    'knowledge-base',
    'costs',
    'efficiency',
    'automation',
    'clients',
    'roi',
    'scout',
    'pipeline',
  ]);
});

test('the sidebar puts first what is used most and keeps the order of the rest', () => {
  expect(sidebarTabs(lawFirm, null)).toEqual(['today', 'approvals', 'chat', 'design-engine']);
  expect(sidebarTabs(lawFirm, ['chat_send', 'design-engine', 'chat'])).toEqual([
    'design-engine',
    'chat',
    'today',
    'approvals',
  ]);
  expect(sidebarTabs({}, [])).toEqual(['approvals', 'costs', 'efficiency', 'design-engine']);
});

const label = (tab: string, solution = 'hk-finance-tax') => getTabMeta(tab, solution).label;

test('tabs have Traditional names in Hong Kong, where there are any', () => {
  expect([label('billing'), label('payroll')]).toEqual(['收費', '薪资']);
  expect(label('billing', 'law-firm')).toBe('收费');
  expect(getTabMeta('toString', 'law-firm')).toEqual({
    icon: TAB_META.chat.icon,
    label: 'toString',
  });
});
