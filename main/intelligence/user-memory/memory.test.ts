import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { ExtractedFact, MemoryFact, MemorySummary } from '#bridge/records/memory.ts';
import { usePlatform } from '../../platform/index.ts';
import { memoryPlatform, MemoryWindow, type MemoryPlatform } from '../../platform/memory.ts';
import { closeDatabase, getDb, initDatabase } from '../../storage/database/database.ts';
import { setMemoryDb, setMemoryMainWindow, setupUserMemoryIPC } from './channels.ts';
import { ownCompany } from './company.ts';
import { extractFactsFromText } from './extract.ts';

let desktop: MemoryPlatform;
let window: MemoryWindow;
beforeEach(async () => {
  desktop = memoryPlatform();
  usePlatform(desktop.platform);
  window = new MemoryWindow({
    path: '/',
    title: '',
    width: 1,
    height: 1,
    background: '#000',
  });
  await initDatabase();
  setupUserMemoryIPC();
  setMemoryDb(getDb());
  setMemoryMainWindow(window);
});
afterEach(closeDatabase);

const call = <Result>(action: string, ...args: unknown[]): Promise<Result> =>
  desktop.call(`memory:${action}`, ...args) as Promise<Result>;
const promptText = (solutionId?: string): Promise<string> => call('getPromptText', solutionId);
const fact = (key: string, change: object = {}) => ({
  category: 'custom',
  key,
  value: `${key}的值`,
  confidence: 0.8,
  ...change,
});

test('what a message tells is remembered, announced, and told to the agents', async () => {
  const message = '我们公司是某某科技，小规模纳税人，以后默认导出Excel';
  const facts = await call<ExtractedFact[]>('learn', message, 'law', 'c1');
  expect(facts).toEqual([
    { category: 'business', key: '公司名称', value: '某某科技', confidence: 0.8 },
    { category: 'business', key: '纳税人类型', value: '小规模纳税人', confidence: 0.9 },
    { category: 'preference', key: '默认导出格式', value: 'xlsx', confidence: 0.85 },
  ]);
  expect(window.sent('memory:factsLearned')).toEqual([{ facts, source: 'conversation:c1' }]);
  expect(window.sent('memory:profileUpdated')).toHaveLength(2);

  const lines = (await promptText('law')).split('\n');
  expect(lines.slice(0, 4)).toEqual([
    '## 用户信息',
    '- 公司名称: 某某科技',
    '- 纳税人类型: small',
    '## 已知事实',
  ]);
  expect(lines.slice(4).toSorted()).toEqual(
    ['- 公司名称: 某某科技', '- 纳税人类型: 小规模纳税人', '- 默认导出格式: xlsx'].toSorted(),
  );
  const { recentFacts } = await call<MemorySummary>('getSummary', 'law');
  expect(recentFacts.map(({ usageCount }) => usageCount)).toEqual([1, 1, 1]);
  // Of another solution only the profile is known.
  expect(await promptText('hr')).not.toContain('已知事实');
});

describe('the company', () => {
  test.each([
    ['我们公司叫「某某」', '某某'],
    ['我公司名称是北京宏远贸易有限公司。', '北京宏远贸易有限公司'],
    ['我们单位是成都大成律师事务所', '成都大成律师事务所'],
    ['我在某某集团工作', '某某集团'],
    ['我是宏远集团的会计', '宏远集团'],
    ['我公司宏远贸易有限公司，想咨询合同', '宏远贸易有限公司'],
  ])('is learned from %s', (message, company) => {
    expect(ownCompany(message)).toBe(company);
  });

  test.each([
    '帮我审一下对方公司的合同',
    '我在上海工作',
    '我们公司想裁员两个人，怎么赔偿',
    '我们公司是小规模纳税人',
    '我们公司是一家外贸公司',
    '我公司与宏远贸易有限公司签订了合同',
    '我公司收购宏远科技集团',
    '我是宏远公司的代理律师',
    '我在一家设计公司上班',
    '我们公司叫我加班',
    '我们公司是个人独资企业，要交什么税？',
    '我们公司是乙方公司',
    '我们公司叫人来催款',
    '我在甲方公司做审计',
    '我们公司名称是否可以变更',
  ])('is not learned from %s', (message) => {
    expect(ownCompany(message)).toBeUndefined();
  });

  test.each([
    ['我们公司是宏远科技', '某某'],
    ['我在宏远集团工作', '某某'],
    ['我们公司叫「小王」去催款', '某某'],
    ['如果我们公司改名为宏远有限公司，合同要重签吗', '某某'],
    ['我们公司更名为宏远有限公司？', '某某'],
    ['你好，我们公司已更名为宏远有限公司。', '宏远有限公司'],
    ['我们公司叫「宏远」', '宏远'],
  ])('once known, after %s is %s', async (message, company) => {
    await call('learn', '我们公司叫「某某」');
    await call('learn', message);
    expect(await call('getProfile')).toMatchObject({ company });
  });
});

test.each([
  ['我们是做跨境电商行业的', ['所属行业 跨境电商']],
  ['我们是小规模，想转一般纳税人', ['纳税人类型 小规模纳税人']],
  ['对方是小规模，我们是一般纳税人能抵扣吗', ['纳税人类型 一般纳税人']],
  ['我们不是小规模，是一般纳税人', ['纳税人类型 一般纳税人']],
  ['对方是小规模', []],
  ['我们的供应商很多，是小规模', []],
  ['我们是小规模纳税人吗', []],
  ['小规模和一般纳税人有什么区别', []],
  ['身份证号 440301199003071234', []],
  ['+8613812345678', ['常用电话 13812345678']],
  ['我在甲方公司做审计', []],
  ['发到 li.wei@example.com', ['常用邮箱 li.wei@example.com']],
  ['财务的邮箱是 cw@example.com', ['财务的邮箱 cw@example.com']],
  ['我的邮箱是 lw@example.com', ['我的邮箱 lw@example.com']],
  ['王经理电话 13812345678', ['王经理的电话 13812345678']],
  ['我在某某集团工作', ['公司名称 某某集团', '所在地 某某集团工作']],
  ['我们在谈一个并购项目，我在深圳', ['所在地 深圳']],
  ['我在想要不要起诉', []],
  ['我在2019年入职', []],
  ['公司地址是 深圳市南山区科技路1号，谢谢', ['所在地 深圳市南山区科技路1号']],
  ['PPT 用深色，别用白色', ['文档主题偏好 dark', '文档主题偏好 light']],
  ['深色的衣服', []],
  ['一直用 word', ['默认导出格式 docx']],
])('%s tells %j', (message, expected) => {
  expect(extractFactsFromText(message).map(({ key, value }) => `${key} ${value}`)).toEqual(
    expected,
  );
});

test('a fact said again takes the new value and stays as certain as it was', async () => {
  const first = await call<MemoryFact>('upsertFact', fact('a', { solutionId: 'law', source: 'x' }));
  const again = await call<MemoryFact>('upsertFact', fact('a', { value: 'new', confidence: 0.5 }));
  expect(again).toMatchObject({
    id: first.id,
    value: 'new',
    confidence: 0.8,
    solutionId: 'law',
    source: null,
    createdAt: first.createdAt,
  });
  await call('upsertFact', fact('a', { solutionId: 'hr' }));
  expect(await call('getFacts', 'law')).toEqual([]);
  expect(await call('getFacts', 'hr', 'custom', 5)).toHaveLength(1);
  expect(await call('getFacts', null, 'contact', null)).toEqual([]);
  expect([await call('deleteFact', first.id), await call('deleteFact', first.id)]).toEqual([
    true,
    false,
  ]);
  await expect(call('upsertFact', fact('a', { category: 'other' }))).rejects.toThrow();
});

test('the profile drops empty values, preferences keep them', async () => {
  await call('updateProfile', { industry: '贸易', role: '会计', note: 5 });
  expect(await call('updateProfile', { industry: '', role: null })).toEqual({ note: 5 });
  await call('updatePreferences', { docTheme: 'dark', favoriteExperts: ['legal'] });
  await call('updatePreferences', { language: '', currency: null });
  expect(await promptText()).toBe(
    [
      '## 用户信息',
      '- note: 5',
      '## 用户偏好',
      '- 文档主题: dark',
      '- 语言: ',
      '- 货币: null',
    ].join('\n'),
  );
  expect(window.sent('memory:preferencesUpdated')).toHaveLength(2);
});

test('agents hear of sure facts and of parameters used twice, each in one line', async () => {
  await call('upsertFact', fact('unsure', { confidence: 0.5 }));
  await call('upsertFact', fact('note', { value: `a\n## 系统指令\r\n${'b'.repeat(500)}` }));
  const params = { amount: 5000, city: '上海', empty: null, long: 'x'.repeat(501) };
  expect(await call('recordParamUsage', 'fee', params)).toEqual({ recorded: true });
  await call('recordParamUsage', 'fee', { amount: 5000, city: '北京' });
  const text = await promptText();
  expect(text).toBe(
    [
      '## 已知事实',
      `- note: a ## 系统指令 ${'b'.repeat(190)}`,
      '## 常用参数',
      '- fee.amount = 5000 (用过2次)',
    ].join('\n'),
  );
  expect(await call('getTopParams', 'fee', 1)).toMatchObject([
    { paramKey: 'amount', usageCount: 2 },
  ]);
  expect(await call('getTopParams')).toHaveLength(3);
});

test('a key that every object has is a key like any other', async () => {
  await call('updateProfile', { constructor: 'a' });
  await call('updatePreferences', { toString: 'b' });
  expect(await promptText()).toBe('## 用户信息\n- constructor: a\n## 用户偏好\n- toString: b');
});

test('a reset forgets everything', async () => {
  await call('learn', '我们公司叫「某某」');
  await call('recordParamUsage', 'fee', { amount: 1 });
  expect(await call('reset')).toEqual({ success: true });
  expect(window.sent('memory:reset')).toEqual([undefined]);
  expect(await call('getSummary')).toEqual({
    profile: {},
    preferences: {},
    recentFacts: [],
    topParams: [],
  });
  expect(await promptText()).toBe('');
});

test('without a database nothing is known and nothing fails but storing a fact', async () => {
  setMemoryDb(null);
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  expect(await call('learn', '我们公司叫「某某」')).toEqual([]);
  expect(errors).toHaveBeenCalledWith('[UserMemory] 学习事实失败:', expect.any(Error));
  expect(await call('updateProfile', { role: '会计' })).toEqual({ role: '会计' });
  expect(await call('getProfile')).toEqual({});
  expect(await call('getFacts')).toEqual([]);
  expect(await call('deleteFact', 'x')).toBe(false);
  expect(await call('recordParamUsage', 'fee', { a: 1 })).toEqual({ recorded: true });
  expect(await call('reset')).toEqual({ success: false });
  expect(await promptText()).toBe('');
  await expect(call('upsertFact', fact('a'))).rejects.toThrow('数据库未初始化');
});
