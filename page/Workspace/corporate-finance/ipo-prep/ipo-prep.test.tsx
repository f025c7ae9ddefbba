/*
 * Drives the whole IPO panel through its visible labels, against a stubbed service, and checks
 * both what is shown and what is sent. The tests cover the board assessment, the path of a new
 * project through its work areas, the equity chart, and refused or unanswered requests. Many
 * expectations are patterns over the page's joined text, so they also fix the order in which
 * things appear.
 */
import { act } from 'react';
import { expect, test } from 'vitest';
import { eventually, field, press, shown, type } from '#page/testing/mount.tsx';
import { openPanel, pressAndSettle, settled } from '#page/testing/open-panel.tsx';
import { noAnswer, refusal, stubService } from '#page/testing/stub-service.ts';
import { fill, pressRow, recordDownloads, rows } from '../shared/testing.ts';

/**
 * Mounts the panel afresh; each test calls it before touching a control.
 */
const open = () => openPanel('ipo-prep', 'finance-tax-service');
const BACK = '← 项目仪表盘';

/**
 * Changing a filter starts a new request, so the rows may be read only after it has settled.
 */
async function choose(label: string, value: string) {
  await type(label, value);
  await settled();
}

// Three runs on the same form: the first with nothing entered, the next two each adding figures to
// those already there.
test('the board assessment sends empty figures as 0 or unknown, and follows what is entered', async () => {
  const sent = stubService();
  await open();
  await press('板块评估');
  await pressAndSettle('开始评估');
  expect(sent.at(-1)!.body).toEqual({
    net_profit_last_year: 0,
    net_profit_prev_year: 0,
    revenue_last_year: 0,
    net_assets: 0,
    total_market_cap_estimate: null,
    rd_ratio: null,
  });
  // A form full of zeros and unknowns must not make a project eligible for a board.
  expect(shown()).not.toContain('✓ 符合条件');

  // With these profits one board is refused and another passes, so the two verdicts are seen to be
  // reached separately.
  await fill({ '最近一年净利润（万元） *': '6000', '前一年净利润（万元） *': '4000' });
  await pressAndSettle('开始评估');
  expect(shown()).toMatch(/沪深主板✗ 暂不符合.*创业板✓ 符合条件/);

  // These figures leave boards whose remaining conditions hang on empty fields: they have to be
  // listed as undecided, with the empty condition named, and not as refused.
  await fill({ '最近一年营业收入（万元） *': '60000', '净资产（万元） *': '9000' });
  await pressAndSettle('开始评估');
  expect(shown()).toMatch(
    /尚不能判断：科创板、北交所.*科创板有数据未填写.*预计市值不低于 10 亿元未填写.*北交所有数据未填写/,
  );
});

// One long journey in which each step builds on the state left by the one before; the steps cannot
// be reordered or run alone.
test('a new project is taken through compliance, prospectus and due diligence', async () => {
  await open();
  await press('新建项目');
  await pressAndSettle('创建项目');
  expect(shown()).toContain('项目名称和公司名称为必填');
  await press('沪深主板');
  await fill({ '项目名称 *': '辅导', '拟上市公司名称 *': '青禾股份', 保荐机构: '岚峰证券' });
  await pressAndSettle('创建项目');
  expect(shown()).toMatch(/沪深主板 · 保荐：岚峰证券合规自检共 0 项/);

  // The order of these is free for the page, but all three must have run before the figures below
  // can appear.
  for (const name of ['初始化合规自检', '初始化招股书章节', '生成时间线'])
    await pressAndSettle(name);
  expect(shown()).toMatch(/共 10 项 · 0% 通过.*共 8 个里程碑/);

  await pressAndSettle('查看合规自检');
  await pressAndSettle('AI 评分');
  await choose('状态', 'fail');
  expect(rows()).toEqual([expect.stringMatching(/^未通过.*资金占用.*严重$/)]);
  await choose('类别', '规范运作');
  // The two filters together match nothing. The chosen category must stay selected even though no
  // loaded row names it any more.
  await choose('状态', 'pending');
  expect(shown()).toContain('没有符合筛选条件的检查项');
  expect(field('类别').value).toBe('规范运作');

  await pressAndSettle(BACK);
  await pressAndSettle('查看招股书章节');
  await pressAndSettle('AI 起草第2章');
  expect(shown()).toMatch(/1\/12 章完成.*第2章 AI 草稿生成成功/);
  expect(rows()[1]).toMatch(/已完成演示数据AI$/);

  await pressAndSettle(BACK);
  await pressAndSettle('查看尽职调查');
  expect(shown()).toContain('尚无尽调清单');
  // This button belongs to the checklist itself and not to the dashboard.
  await pressAndSettle('初始化');
  await choose('模块', 'DD::环保');
  expect(rows()[0]).toBe('待核查核查环评批复与排污许可环保 · 产出：环保合规说明必查');
  // Going back to the empty value must bring back the full list, and with it the modules that the
  // filter had hidden.
  await choose('模块', '');
  expect(rows()).toHaveLength(16);

  // The summary is read again after the scoring and the draft: one finished chapter of 12 is 8.33
  // percent, shown as 8%.
  await pressAndSettle(BACK);
  await pressAndSettle('审核就绪度');
  expect(shown()).toMatch(/70% 通过（演示）.*8% 完成（演示）.*审核就绪度评分：\d+ 分/);
  await press('← 项目列表');
  expect(shown()).toContain('青禾股份主板筹备中保荐: 岚峰证券远川');
});

test('the equity chart is only ever an image, and keeps the format it was made in', async () => {
  const downloads = recordDownloads();
  const sent = stubService();
  await open();
  await pressRow('远川');
  await press('查看股权架构图');
  // The row below moves up, so from here on 股东2 means what was the third shareholder. This is why
  // 外部投资方 is expected second.
  await press('移除股东2');
  await fill({ 股东1名称: '<script>甲', 股东2比例: '' });
  await pressAndSettle('生成图表');
  // The emptied ratio is sent as 0, while the untouched rows keep 0.35 and 0.2.
  expect(sent.at(-1)!.body).toMatchObject({
    shareholders: [{ ratio: 0.35 }, { name: '外部投资方', ratio: 0 }, { ratio: 0.2 }],
  });
  const image = document.querySelector('img')!;
  expect(image.src).toMatch(/^data:image\/svg\+xml/);

  // The error event is raised by hand to stand for an image that cannot be drawn.
  await act(async () => image.dispatchEvent(new Event('error')));
  expect(shown()).toContain('SVG 预览不可用');
  // Only the choice for the next chart changes; the one on screen was made as SVG, and its
  // download must keep that name.
  await press('PNG');
  await press('下载 SVG');
  await eventually(() => expect(downloads[0]?.name).toMatch(/_equity\.svg$/));
  expect(downloads[0]!.text).toContain('&lt;script&gt;甲');
});

test('refusals are told as such, and one initialisation does not hold up another', async () => {
  await open();
  // The stub is set after the panel has opened, so the row pressed next comes from the earlier
  // answers. From here one initialisation never finishes, one chapter can be read and everything
  // else is refused.
  stubService({
    '*/compliance/diagnose': noAnswer,
    'GET */prospectus': [{ id: 1, chapter_no: 1 }],
    '*': refusal(403, '套餐已到期'),
  });
  await pressRow('远川');
  // The summary is refused as well, so the cards fall back to their texts for missing data.
  expect(shown()).toMatch(/合规自检—.*未初始化/);
  await pressAndSettle('审核就绪度');
  expect(shown()).toContain('评估失败：套餐已到期');
  await pressAndSettle('查看招股书章节');
  await pressAndSettle('AI 起草第1章');
  expect(shown()).toContain('套餐已到期');
  expect(shown()).not.toContain('生成成功');

  await pressAndSettle(BACK);
  // The first stays pending for good; the second is refused while it waits.
  await press('初始化合规自检');
  await press('初始化招股书章节');
  await eventually(() =>
    expect(document.querySelector('[role=alert]')?.textContent).toBe('套餐已到期'),
  );
  // Only the unanswered request may still look busy: the refusal has released its own button and
  // left the other alone.
  expect(
    [...document.querySelectorAll('[aria-busy]')].map((button) =>
      button.getAttribute('aria-label'),
    ),
  ).toEqual(['初始化合规自检']);
});
