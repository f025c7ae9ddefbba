/*
 * Drives both audit report pages as a user would, by pressing, typing and reading what is shown,
 * against a stubbed service. Requests are checked through the `sent` list and files through
 * recorded downloads. Several tests hold an answer back with `deferred` to place a user's action
 * between request and reply. Calling `stubService` again in mid-test changes what the service
 * answers from then on.
 */
import { expect, test } from 'vitest';
import { unsentTexts } from '#page/session/unsent.ts';
import { field, mount, press, shown, type } from '#page/testing/mount.tsx';
import { openPanel, pressAndSettle, settled, signIn } from '#page/testing/open-panel.tsx';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { deferred, refusal, stubService } from '#page/testing/stub-service.ts';
import { fill, pressRow, recordDownloads } from '../shared/testing.ts';
import { IpoAuditReportPage } from './IpoAuditReportPage.tsx';

const BASE = '/api/finance/audit';
const open = () => openPanel('audit-report', 'finance-tax-service');
/**
 * The id with a slash shows whether ids are escaped in paths. The internal audit comes first, so a
 * test that took the first row would get the wrong one.
 */
const TWO_COMPANIES = {
  [`GET ${BASE}/projects`]: [
    { id: 'inner', name: '内审', fiscal_year: 2024, audit_type: 'internal' },
    { id: 'a/1', name: '甲公司', fiscal_year: 2022, audit_type: 'annual' },
    { id: 'b', name: '乙公司', fiscal_year: 2023, audit_type: 'ipo' },
  ],
  '*/draft-report': { report_content: '甲的报告' },
  '*/export-report': new Response('file'),
};

test('a report goes from the draft, through an edit, to its Word file', async () => {
  const downloads = recordDownloads();
  const sent = stubService();
  await open();
  await pressRow('年度审计');
  await press('保留意见');
  expect(shown()).toContain('请提前与交易所沟通');
  // The doubled separator and the stray spaces are meant: two clean names must come out, with no
  // empty one between them.
  await type('签字注册会计师', '周衡、、 许文 ');
  await pressAndSettle('AI 起草审计报告');
  expect(sent.at(-1)!.body).toEqual({
    opinion_type: 'qualified',
    cpa_names: ['周衡', '许文'],
    include_key_audit_matters: false,
  });
  expect(field('报告正文').value).toContain('形成保留意见的基础');
  expect(shown()).toMatch(/处待补充需补充内容：.*会计师事务所名称/);

  await type('报告正文', '改过的报告');
  await pressRow('内部审计');
  // Another project was picked over an edited draft, and the question is declined. The export that
  // follows proves that the edit survived.
  await press('取消');
  await pressAndSettle('Word');
  expect(sent.at(-1)!.body).toEqual({ report_content: '改过的报告', fmt: 'docx' });
  expect(downloads[0]!.name).toMatch(/^远川.*_\d{4}审计报告\.docx$/);
  expect(shown()).toContain(`已下载 ${downloads[0]!.name}`);

  // From here on the export is refused. The message must show and the text must stay, so that the
  // user can try again.
  stubService({ '*/export-report': refusal(503, '导出服务维护中') });
  await pressAndSettle('PDF');
  expect(shown()).toContain('导出服务维护中');
  expect(field('报告正文').value).toBe('改过的报告');
});

test('a draft that comes after another project was picked is exported under its own', async () => {
  const downloads = recordDownloads();
  const late = deferred();
  const sent = stubService({ ...TWO_COMPANIES, '*/draft-report': late.promise });
  await open();
  await pressRow('甲公司');
  await press('AI 起草审计报告');
  // The other project is picked while the first one's draft is still being written; only then does
  // the answer arrive.
  const picked = pressRow('乙公司');
  late.resolve({ report_content: '甲的报告' });
  await picked;
  await pressAndSettle('PDF');
  // Path and file name both follow 甲公司, for which the draft was asked, although 乙公司 is selected by
  // now.
  expect(sent.at(-1)!.path).toBe(`${BASE}/projects/a%2F1/export-report`);
  expect(downloads[0]!.name).toBe('甲公司_2022审计报告.pdf');
});

test('a draft is written while the user is elsewhere, and keeps the edits of before', async () => {
  const late = deferred();
  stubService({ ...TWO_COMPANIES, '*/draft-report': late.promise });
  const lookAway = await open();
  await pressRow('甲公司');
  await press('AI 起草审计报告');
  // Leaves the panel and returns to it. The request is still open, so the button must show that
  // drafting goes on.
  await lookAway();
  expect(shown()).toContain('AI 起草中…');
  late.resolve({ report_content: '甲的报告' });
  await settled();
  expect(shown()).toContain('审计报告草稿已生成');
  await type('报告正文', '改过的报告');
  await lookAway();
  expect(field('报告正文').value).toBe('改过的报告');
});

test('an edited draft is named before the program ends, until a file holds it as it stands', async () => {
  recordDownloads();
  stubService(TWO_COMPANIES);
  const lookAway = await open();
  await pressRow('甲公司');
  await pressAndSettle('AI 起草审计报告');
  // Replaces the draft's text and returns the names of the unsaved texts that the session would
  // report.
  const named = async (text: string) => {
    await type('报告正文', text);
    return unsentTexts();
  };
  const NAMED = ['改过而未导出的审计报告草稿'];
  // A fresh draft isn't unsaved work; only an edit makes it so. By the same rule a blank text
  // isn't reported, nor is one typed back to exactly what the service wrote.
  expect(unsentTexts()).toEqual([]);
  expect(await named('一稿')).toEqual(NAMED);
  expect(await named(' ')).toEqual([]);
  expect(await named('甲的报告')).toEqual([]);

  await type('报告正文', '一稿');
  const late = deferred();
  stubService({ ...TWO_COMPANIES, '*/export-report': late.promise });
  await press('Word');
  // Typed while the file with 一稿 is still being made, so the file and the text on screen differ
  // when it arrives.
  await type('报告正文', '二稿');
  await lookAway();
  late.resolve(new Response('file'));
  await settled();
  expect(unsentTexts(), 'what the file lacks').toEqual(NAMED);
  // The file holds 一稿, so going back to that wording leaves nothing unsaved.
  expect(await named('一稿')).toEqual([]);

  await type('报告正文', '三稿');
  stubService({ ...TWO_COMPANIES, '*/export-report': refusal(503) });
  await pressAndSettle('PDF');
  expect(unsentTexts(), 'the service refused').toEqual(NAMED);
  stubService(TWO_COMPANIES);
  // Here the service delivers and the saving fails. An export counts only when the file is stored,
  // so the edit must still be reported.
  stubBridge({ saveDownload: () => ({ success: false, error: '磁盘空间不足' }) });
  await pressAndSettle('PDF');
  expect(unsentTexts(), 'the disk is full').toEqual(NAMED);
  recordDownloads();
  await pressAndSettle('PDF');
  expect(unsentTexts()).toEqual([]);
});

test('coverage needs a company and outlasts a failed check; an empty draft is no success', async () => {
  // The first project has no company id and must not be offered. The other two share one and must
  // appear as a single choice.
  const companies = [
    { id: 'p1', name: '申报项目' },
    { id: 'p2', company_id: 'demo-company', company_name: '远川科技' },
    { id: 'p3', company_id: 'demo-company', company_name: '远川科技' },
  ];
  const sent = stubService({ '*/ipo/projects': companies });
  await open();
  // Nothing has been typed yet, so a message is expected in place of a result.
  await pressAndSettle('检查');
  expect(shown()).toContain('请先填写企业 ID');
  // What has no company of its own can't be looked up.
  await press('选择企业');
  expect(shown()).not.toContain('申报项目');
  await press('远川科技');
  await pressAndSettle('检查');
  expect(sent.at(-1)!.body).toEqual({ company_id: 'demo-company' });
  await type('企业 ID', 'c-17');
  await pressAndSettle('检查');
  expect(sent.at(-1)!.body).toEqual({ company_id: 'c-17' });
  await type('企业 ID', 'demo-company');
  await pressAndSettle('检查');
  // The earlier result has to stay below the error of the failed check. The empty answer to the
  // draft request is for the last step.
  stubService({ '*/ipo-coverage-check': refusal(500), '*/draft-report': {} });
  await pressAndSettle('检查');
  expect(shown()).toMatch(/核查失败 \(500\).*年·已完成.*缺失年度需委托/);

  await pressRow('年度审计');
  await pressAndSettle('AI 起草审计报告');
  expect(shown()).toContain('服务未返回报告内容');
  expect(shown()).not.toContain('草稿已生成');
});

// In each row, the IPO project's company id and the id that must be used for it. With an empty
// company id that is the project's own id, 'ipo'.
test.each([
  ['company', 'company'],
  ['', 'ipo'],
])(
  'the IPO page, company id "%s": external audits only, the company’s own is chosen, and the draft keeps its year',
  async (company_id, asked) => {
    const downloads = recordDownloads();
    await signIn();
    const audit = { audit_type: 'annual', fiscal_year: 2023 };
    // The later key replaces the project list of `TWO_COMPANIES`. Another company's audit comes
    // first, so taking the first entry would fail; the company's own internal audit must be left
    // out in spite of its matching id.
    const sent = stubService({
      ...TWO_COMPANIES,
      [`GET ${BASE}/projects`]: [
        { ...audit, id: 'other', name: '年审', company_id: 'x', company_name: '乙公司' },
        { ...audit, id: 'inner', name: '内审', company_id: asked, audit_type: 'internal' },
        { ...audit, id: 'own', name: '年审', company_id: asked, fiscal_year: 2022 },
      ],
    });
    const project = { id: 'ipo', company_id, name: '辅导', company_name: '甲公司' };
    await mount(<IpoAuditReportPage project={project} onBack={() => undefined} />);
    await settled();
    // The company's own audit has no company name here, so its label is the title alone, without
    // the separating dot.
    expect(shown()).toMatch(/甲公司.*乙公司 · 年审（2023年）年审（2022年）/);
    expect(shown()).not.toContain('内审');
    await pressAndSettle('检查覆盖度');
    expect(sent.at(-1)!.body).toEqual({ company_id: asked });

    await pressAndSettle('AI 起草审计报告');
    // The audit 'own' was selected without any action by the user. `toMatchObject` leaves further
    // keys of the body open.
    expect(sent.at(-1)).toMatchObject({
      path: `${BASE}/projects/own/draft-report`,
      body: { opinion_type: 'unqualified', include_key_audit_matters: true },
    });
    // Another audit, of 2023, is selected after the draft was made. The file must still be named
    // after 2022, the year of the draft's audit.
    await fill({ '审计项目（外部年报审计）': 'other', 报告正文: '改过的报告' });
    expect(unsentTexts()).toEqual(['改过而未导出的审计报告草稿']);
    await pressAndSettle('Word');
    expect(unsentTexts()).toEqual([]);
    expect(downloads[0]!.name).toBe('审计报告_2022.docx');
  },
);
