/*
 * Tests the tools from the form to the result, with the bridge and the service replaced by stubs.
 * Some tests call the run and the export directly; the others mount the tab and type and click as
 * a user would. The stubs are set up before each test, with no connection to the service, and a
 * test that needs an answer puts its own stub in place. The stubbed calculator is a variable that
 * a test sets before it runs a tool.
 */
import { act } from 'react';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { useStore } from 'zustand';
import type { CalcRunResult } from '#bridge/calc.ts';
import type { NewCalcRecord } from '#bridge/storage.ts';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { unsentTexts } from '#page/session/unsent.ts';
import { getSolution } from '#page/solutions/index.ts';
import type { ToolDefinition } from '#page/solutions/tool-records.ts';
import type { WorkspaceTabId } from '#page/solutions/tab-ids.ts';
import { eventually, field, mount, press, shown, type } from '#page/testing/mount.tsx';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { deferred, noConnection, refusal, stubService } from '#page/testing/stub-service.ts';
import { DraftStore } from '../chat/stores/draft-store.ts';
import { WorkspaceNavStore } from '../shared/navigation/nav-store.ts';
import { downloadToolExport } from './export/download.ts';
import { CalcResultView } from './result/CalcResultView.tsx';
import { runCalcTool, type ResultData } from './run/run-tool.ts';
import { ToolsTab } from './ToolsTab.tsx';
import type { ToolRunInput } from './tool.ts';

/** What this machine's calculator answers next. */
let calculator: (args: string[]) => Promise<CalcRunResult>;
/**
 * The bridge stub adds to this array, so it is emptied in place before each test and not replaced.
 */
const history: NewCalcRecord[] = [];

/**
 * As the bridge answers when the calculator ran: the data is JSON text inside the result.
 */
const calculated = (data: object): CalcRunResult => ({
  success: true,
  result: JSON.stringify(data),
});
const served = (body: unknown, status = 200) => Promise.resolve(Response.json(body, { status }));

beforeEach(() => {
  history.length = 0;
  // Anything that a test has not stubbed fails like a lost connection.
  stubService({ '*': noConnection });
  stubBridge({
    runLocalCalc: (_name: string, args: string[]) => calculator(args),
    db: { calc: { add: async (row: NewCalcRecord) => void history.push(row) } },
  });
});

/**
 * Takes the definitions that the program itself uses, so a changed label, key or default there can
 * break the expectations here.
 */
const toolOf = (solution: string, id: string): ToolDefinition =>
  getSolution(solution)!.tools.find((tool) => tool.id === id)!;

test('the calculator answers first, then the service, and the refusal that says most is told', async () => {
  const fee = toolOf('law-firm', 'litigation-fee');
  // A refusal is a run that succeeded and printed an error. The cases with success: false below
  // stand for a calculator that gave no answer; their "x" must never be shown.
  const refused = calculated({ error: '标的额必须大于 0' });
  const down = () => Promise.reject(new TypeError('Failed to fetch'));
  // What the calculator gives, what the service gives, and what the user is told.
  const cases: [CalcRunResult, () => Promise<Response>, object][] = [
    [calculated({ fee: '50' }), down, { source: 'local', data: { fee: '50' } }],
    [refused, () => served({ fee: 50 }), { source: 'remote', data: { fee: 50 } }],
    [refused, down, { success: false, error: '标的额必须大于 0' }],
    [{ success: false, error: 'x' }, down, { success: false, error: '网络错误' }],
    [
      { success: false, error: 'x' },
      () => served({ detail: 'amount 太大' }, 422),
      { success: false, error: '服务器错误 (422)：「标的额（元）」 太大' },
    ],
    [
      { success: false, error: 'x' },
      () => served({ detail: 'Rates are being updated' }, 503),
      { success: false, error: '服务器错误 (503)：Rates are being updated' },
    ],
    [
      { success: false, error: 'x' },
      () => served('Bad gateway', 502),
      { success: false, error: '服务器错误 (502)' },
    ],
    [
      { success: false, error: 'x' },
      () => served({ detail: 'Could not validate credentials' }, 401),
      { success: false, error: '请重新登录：Could not validate credentials' },
    ],
    [
      { success: false, error: 'x' },
      () => served({ success: false, message: '额度不足' }),
      { success: false, error: '额度不足' },
    ],
  ];
  for (const [local, remote, result] of cases) {
    calculator = async () => local;
    stubService({ '*': remote });
    expect(await runCalcTool(fee, { amount: 0 }, 'law-firm')).toMatchObject(result);
  }
  // Only the first two cases succeed, and toMatchObject compares the length of arrays too, so this
  // also proves that failures are not recorded.
  expect(history).toMatchObject([
    { toolId: 'litigation-fee', source: 'local', confidence: 1, inputJson: '{"amount":0}' },
    { solutionId: 'law-firm', source: 'remote', confidence: 0.95, outputJson: '{"fee":50}' },
  ]);
});

test('a result counts as its form does, and leaves out how it came about', async () => {
  const shownFor = async (tool: ToolDefinition, data: ResultData) => {
    await mount(<CalcResultView data={data} tool={tool} source="local" />);
    return shown();
  };
  // How the sum came about is left out of the view, so the label of base_N must not appear.
  const breakdown = { base_N: '40000' };
  const uncapped = '没有按当地平均工资封顶';
  const compensation = { total_compensation: '40000', uncapped, breakdown };
  const text = await shownFor(toolOf('law-firm', 'compensation'), compensation);
  expect(text).toContain('¥40,000.00');
  // The s flag lets the dots run over line breaks; what counts is the order of the three texts.
  expect(text).toMatch(/没有封顶.*¥40,000.00.*没有按当地平均工资封顶/s);
  expect(text).not.toContain('经济补偿（N）');
  // A form in 万元 gets its answer in 万元.
  const inTenThousands = toolOf('finance-tax-service', 'rd-deduction');
  // The number must follow its label directly, so an amount formatted as ¥1,200.00 would fail.
  expect(await shownFor(inTenThousands, { 加计扣除额: 1200 })).toMatch(/加计扣除额\s*1200/);
});

/**
 * Takes the tab off the screen when another is active, so what survives a change of tab must come
 * from the store.
 */
function Screen() {
  const tab = useStore(WorkspaceNavStore, (state) => state.activeTab);
  return tab === 'tools' && <ToolsTab solution={getSolution('law-firm')!} tab={tab} />;
}

test('a form says what is missing, sends what it shows and outlives its tab', async () => {
  useSolutionStore.setState({ solutionId: 'law-firm' });
  const asked: string[][] = [];
  // Holds the resolver of the latest run, so the test decides when the calculator answers.
  let answer!: (result: CalcRunResult) => void;
  calculator = (args) => {
    asked.push(args);
    return new Promise((resolve) => (answer = resolve));
  };
  const run = () => act(async () => field('月工资（元）').form!.querySelector('button')!.click());

  const goTo = (tab: WorkspaceTabId) =>
    act(async () => WorkspaceNavStore.getState().setActiveTab(tab));
  await goTo('tools');
  await mount(<Screen />);
  await type('月工资（元）', '10000');
  await run();
  // The years are still empty, so the calculator is not called; the form moves the focus to that
  // field and marks it.
  expect(asked).toEqual([]);
  expect(document.activeElement).toBe(field('工作年限'));
  expect(field('工作年限').getAttribute('aria-invalid')).toBe('true');

  await type('工作年限', '3.5');
  await run();
  // Nobody touched the kind of dismissal, yet it is sent, because what the form shows counts as
  // input.
  expect(asked).toEqual([['--salary', '10000', '--years', '3.5', '--type', 'mutual']]);

  await goTo('chat');
  // The answer arrives while the form is off the screen, and has to be there on return.
  answer(calculated({ total_compensation: '40000' }));
  await goTo('tools');
  await eventually(() => expect(shown()).toContain('¥40,000.00'));
  expect(field('工作年限').value).toBe('3.5');
  // The input is still what the run used, so there is no notice of a change.
  expect(shown()).not.toContain('改动前的结果');

  // This can't be read as a number. The old result gets its notice, and the run below leaves the
  // count of calls at one, while the text stays for the user to correct.
  await type('月工资（元）', '约一万');
  expect(shown()).toContain('改动前的结果');
  await goTo('chat');
  await goTo('tools');
  await run();
  expect(field('月工资（元）').value).toBe('约一万');
  expect(asked).toHaveLength(1);
  await type('月工资（元）', '1万');

  // What was asked for another client's solution is not shown in this one.
  await run();
  // Screen goes on showing the tools of law-firm, so the same fields stay visible. Only the
  // solution in the store changes, and with it what is entered.
  await act(async () => useSolutionStore.setState({ solutionId: 'labor-dispatch' }));
  // The answer comes after the change. runForm finds that the form no longer holds its run, and
  // drops it.
  answer(calculated({ total_compensation: '40000' }));
  await eventually(() => expect(field('工作年限').value).toBe(''));
  expect(shown()).not.toContain('¥40,000.00');
});

test('the service gets what was entered, and says itself what it lacks', async () => {
  calculator = async () => ({ success: false, error: '计算器不在白名单中' });
  const sent = stubService({ '*': () => served({ success: false, message: '请填写研发费用' }) });
  await mount(<ToolsTab solution={getSolution('finance-tax-service')!} tab="tools" />);
  const { form } = field('研发费用合计（万元）');
  await act(async () => form!.querySelector('button')!.click());
  await eventually(() => expect(shown()).toContain('请填写研发费用'));
  // The empty amount is left out and not sent as an empty text, while the two fields with defaults
  // are sent. The rate goes as a number.
  expect(sent[0]?.body).toEqual({ company_type: 'manufacturing', cit_rate: 25 });
});

test('above the service’s result stands what was forgotten when it ran', async () => {
  calculator = async () => ({ success: false, error: '计算器不在白名单中' });
  const sent = stubService({ '*': () => served({ score: 34.9 }) });
  await mount(<ToolsTab solution={getSolution('clinic-respiratory')!} tab="tools" />);
  const { form } = field('身高（cm）');
  const run = () => act(async () => form!.querySelector('button')!.click());
  await type('体重（kg）', '70');
  // A 0 counts as entered, so the age must not be among the forgotten fields.
  await type('年龄', '0');
  await run();
  // The lookahead refuses a 、 after the height, which would mean that a second field is named.
  await eventually(() => expect(shown()).toMatch(/计算时没有填写：身高（cm）(?!、)/));
  expect(sent[0]?.body).toEqual({ weight: 70, age: 0, gender: 'male' });
  await type('身高（cm）', '175');
  // The note speaks of the finished run, so filling in the field now doesn't remove it; the next
  // run does.
  expect(shown()).toContain('计算时没有填写：身高（cm）');
  await run();
  // The first result is still on the screen, so the test waits for the second request before it
  // looks for the figure.
  await eventually(() => expect(sent).toHaveLength(2));
  await eventually(() => expect(shown()).toContain('34.9'));
  expect(shown()).not.toContain('计算时没有填写');
});

test('a long text is named before the program ends, until a run has used it', async () => {
  const user = { name: '甲', email: 'a@kiv.example' };
  useAuthStore.getState().setUser(user);
  const solutionId = 'ecommerce-brand-service';
  useSolutionStore.setState({ solutionId });
  const tab = <ToolsTab solution={getSolution(solutionId)!} tab="tools" />;
  const show = await mount(tab);
  const named = async (text: string) => {
    await type('待检查文案', text);
    return unsentTexts();
  };
  const run = () => act(async () => field('待检查文案').form!.querySelector('button')!.click());
  const NAMED = ['计算工具中未使用的文字'];
  const text = '好'.repeat(100);
  // One character less than the 100 from which a text is worth naming.
  expect(await named(text.slice(1))).toEqual([]);
  expect(await named(text)).toEqual(NAMED);
  expect(await named('')).toEqual([]);

  await type('待检查文案', text);
  await run();
  await eventually(() => expect(shown()).toContain('网络错误'));
  // A failed run doesn't set ranWith, so the text still counts as unused.
  expect(unsentTexts(), 'the run failed').toEqual(NAMED);

  const late = deferred();
  stubService({ '*': late.promise });
  await run();
  // Takes the form away during the run. The outcome goes to the store, so the text counts as used
  // even with nothing mounted.
  await show(null);
  late.resolve({ 结论: '未发现极限词' });
  await eventually(() => expect(unsentTexts()).toEqual([]));
  await show(tab);
  // One character more than what the run used makes it a new text; taking it away again matches
  // the used one, since the comparison is by value.
  expect(await named(`${text}。`)).toEqual(NAMED);
  expect(await named(text)).toEqual([]);

  // The imports below now load fresh modules with empty stores, as after a reload. User and
  // solution are set again before forms.ts is loaded, whose storage name contains the solution.
  vi.resetModules();
  const [auth, solutions, unsent] = await Promise.all([
    import('#page/service/sign-in/auth-store.ts'),
    import('#page/session/solution-store.ts'),
    import('#page/session/unsent.ts'),
  ]);
  auth.useAuthStore.getState().setUser(user);
  solutions.useSolutionStore.setState({ solutionId });
  const { enter, useToolForms } = await import('./forms.ts');
  const tool = 'extreme-words-check';
  expect(useToolForms.getState().forms[tool]?.entered).toEqual({ text });
  // Had ranWith not been kept along with the input, the used text would be named again here.
  expect(unsent.unsentTexts(), 'after a reload').toEqual([]);
  enter(tool, 'text', `${text}。`);
  expect(unsent.unsentTexts()).toEqual(NAMED);
});

test('a report is asked for by its stock and saved under its name', async () => {
  const tool = toolOf('investment-research', 'torva-report-export');
  const names: string[] = [];
  const saveDownload = async (name: string) => {
    names.push(name);
    return { success: true as const, name, path: name };
  };
  stubBridge({ saveDownload });
  const sent = stubService({ '*': new Response('%PDF') });
  // The ticker holds a space, a slash and "$&", which String.replace would expand in a plain
  // replacement text. The path must encode them; in the file name the slash becomes a hyphen.
  const values = { ticker: 'A B/$&', market: 'HK', date: '2026-03-15' };
  expect(await downloadToolExport(tool, values, 'pptx')).toEqual({
    success: true,
    fileName: 'A B-$&_Torva研报_2026-03-15.pptx',
  });
  expect(names).toEqual(['A B-$&_Torva研报_2026-03-15.pptx']);
  expect(sent[0]?.path).toBe('/api/invest/torva/report/A%20B%2F%24%26/export');
  // The market has no hole in the address, so it is not sent. The date appears in the file name
  // alone.
  expect(sent[0]?.query).toEqual({ format: 'pptx' });

  // From here the service refuses. The blank ticker never gets that far: its hole stays open and
  // the error names the field.
  stubService({ '*': refusal(404) });
  const refusals: [ToolRunInput, string][] = [
    [{ ticker: '600482' }, '服务器错误 (404)，内容不存在或已被删除，请刷新后查看'],
    [{ ticker: ' ' }, '还没有填写「股票代码」'],
  ];
  for (const [input, error] of refusals) {
    const result = await downloadToolExport(tool, input as Record<string, string>, 'pdf');
    expect(result).toEqual({ success: false, error });
  }
  // Still the one name from the first export, so neither refusal saved a file.
  expect(names).toHaveLength(1);
});

test('who is sent to a tool can type into it at once, and only that once', async () => {
  // Called before the tab is mounted, so the tool waits in the store. Once the field has the focus
  // it is cleared, or a later visit would take the focus again.
  WorkspaceNavStore.getState().navigateToTool('cit-quarterly');
  await mount(<ToolsTab solution={getSolution('finance-tax-service')!} tab="tools" />);
  expect(document.activeElement).toBe(field('季度利润总额（元）'));
  expect(WorkspaceNavStore.getState().activeTool).toBeNull();
});

test('a tool that only reads files takes them to the chat', async () => {
  await mount(<ToolsTab solution={getSolution('law-firm')!} tab="tools" />);
  const choose = [...document.querySelectorAll('button')].find(
    (one) => one.textContent === '选择文件',
  )!;
  expect(choose.form?.textContent).toMatch(/合同审查.*AI 对话.*TXT、PDF、DOCX、JPG、PNG/);
  const contract = new File(['第一条'], '租赁合同.txt');
  // Plays the user's choice in the file dialog: puts a file on the input and reports the change.
  // The spy sits on the prototype of inputs, so the click on the button still works.
  const opened = vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (
    this: HTMLInputElement,
  ) {
    expect(this.accept).toBe('.txt,.pdf,.docx,.jpg,.png');
    Object.defineProperty(this, 'files', { value: [contract] });
    this.dispatchEvent(new Event('change'));
  });
  // Restores the prototype even when an expectation fails, so that later tests get the real click.
  onTestFinished(() => opened.mockRestore());
  await act(async () => choose.click());
  expect(WorkspaceNavStore.getState().activeTab).toBe('chat');
  expect(DraftStore.getState()).toMatchObject({
    draft: '请处理附件：合同审查',
    attachments: [{ name: '租赁合同.txt' }],
  });
});

// A value with line breaks starts on a line of its own below its label; the others follow theirs
// directly. The expected text has neither the heading nor the reserve, as only rows are copied.
test('all of a written text is copied', async () => {
  const copied = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue();
  onTestFinished(() => copied.mockRestore());
  const data = {
    周一: '回答一个问题',
    周三: '讲一个做完的案例，写清数字和客户怎么说',
    正文: '第一行\n第二行',
  };
  const tool = toolOf('law-firm', 'doc-gen');
  await mount(<CalcResultView data={data} tool={tool} source="remote" />);
  await press('复制全部');
  expect(copied).toHaveBeenCalledExactlyOnceWith(
    '周一：回答一个问题\n周三：讲一个做完的案例，写清数字和客户怎么说\n正文：\n第一行\n第二行',
  );
});
