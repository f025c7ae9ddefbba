/*
 * Opens real panels and small components made for the purpose, to check what is kept when a panel
 * is left and what isn't. The table types into one field per row, looks away and back, then
 * changes the user and expects the text from the start. The other cases draw components around
 * `useKeptForm` and `useKeptMutation`, some of which hand their state setter to the test so that
 * it can load a record or let a day pass.
 */
import { act, useState } from 'react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { localDay } from '#bridge/rules/local-day.ts';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { eventually, field, mount, press, type } from '#page/testing/mount.tsx';
import { openPanel } from '#page/testing/open-panel.tsx';
import type { WorkspaceTabId } from '#page/solutions/tab-ids.ts';
import { queryClient } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Form } from '#page/ui/fields/Form.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { useKeptForm, useKeptMutation } from './kept.ts';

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
  // In the fee field this is no number: the form's value is then `''`, and the typed text is kept
  // apart under `/refused`, from where the field shows it.
  await type(label, '写了一半');
  await lookAway();
  expect(await text()).toBe('写了一半');

  await act(async () => useAuthStore.getState().setUser({ name: '乙', email: 'b@kiv.example' }));
  await lookAway();
  // The first return pressed nothing, so the form itself had to be open again. With the old user's
  // values gone, the way to it is taken anew.
  for (const button of way) await press(button);
  expect(await text()).toBe(before);
});

test('a form nobody has touched shows the record as it was last loaded', async () => {
  let load: (name: string) => void = () => undefined;
  function Firm() {
    const [name, setName] = useState('旧名');
    load = setName;
    // `{ name }` is a new object on each draw; `useKept` compares it as JSON, so only another name
    // replaces the initial value.
    const { field: tied, forget } = useKeptForm('test/firm', { name });
    return (
      <Form action="保存" onSubmit={forget}>
        <TextField label="公司名称" {...tied('name')} />
      </Form>
    );
  }
  await mount(<Firm />);
  const loaded = (name: string) => act(async () => load(name));
  await loaded('新名');
  expect(field('公司名称').value).toBe('新名');

  await type('公司名称', '改到一半');
  await loaded('别处改的');
  expect(field('公司名称').value).toBe('改到一半');
  // Saving calls `forget`, which drops the kept entry. The initial value had moved on to 别处改的
  // beneath the typed text and shows now.
  await press('保存');
  expect(field('公司名称').value).toBe('别处改的');
});

test('the day that a form begins with is today’s, until somebody fills it in', async () => {
  // Month 11 is December, so the next day is also another year. Only `Date` is faked: timers go on
  // running.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 11, 31, 23) });
  onTestFinished(() => void vi.useRealTimers());
  let draw: (time: number) => void = () => undefined;
  function Settlement() {
    draw = useState(0)[1];
    const { field: tied } = useKeptForm('test/settlement', () => ({ day: localDay(), note: '' }));
    return [
      <TextField key="day" label="日期" {...tied('day')} />,
      <TextField key="note" label="备注" {...tied('note')} />,
    ];
  }
  await mount(<Settlement />);
  const pass = async (day: number) => {
    vi.setSystemTime(new Date(2027, 0, day));
    await act(async () => draw(day));
    return field('日期').value;
  };
  expect(await pass(1)).toBe('2027-01-01');
  await type('备注', '一月');
  // Typing the note stored the whole form, with the day of that moment, so the initial value of
  // January 2 stays hidden.
  expect(await pass(2)).toBe('2027-01-01');
});

test('of all runs only the last is kept', async () => {
  let count = 0;
  function Report() {
    const mutationFn = async () => `第 ${(count += 1)} 份`;
    const { mutate, data } = useKeptMutation<string>('test/report', { mutationFn });
    return <Button onClick={() => mutate()}>{data ?? '生成'}</Button>;
  }
  await mount(<Report />);
  for (const next of ['第 1 份', '第 2 份', '第 3 份']) {
    await press(document.body.textContent);
    await eventually(() => expect(document.body.textContent).toBe(next));
  }
  // Each start removes the finished runs before it. With `gcTime: Infinity` they would otherwise
  // add up to three.
  expect(queryClient.getMutationCache().getAll()).toHaveLength(1);
});
