/*
 * Pins down which row `findHeader` takes for the header and which names it makes of it. Small
 * sheets are written as strings, split into rows and cells, and the result is compared whole. Many
 * cases are pairs that pull against each other: titles, remarks and forms must be passed over,
 * while surveys and names with a colon look much the same and must be kept. The last test adds
 * what plain cells can't tell, whether a value is merged over the table.
 */
import { expect, test } from 'vitest';
import { findHeader } from './header.ts';

// Each case has its name, the sheet, the expected names and the index of the header's last row,
// counted from 0. For a header of two lines that is the lower one: "two lines, merged" has a title
// at 0 and its lines at 1 and 2, so it expects 2. The lower name stands alone unless another
// column has it too. In "the same names in two groups", 数量 comes twice and becomes 一季度-数量 and
// 二季度-数量; the gap beside 一季度 takes that name as well, which gives 一季度-金额.
test.each<[string, string, string, number]>([
  ['first row', '姓名|实发/张三|8000/李四|9000', '姓名|实发', 0],
  ['a title', '三月工资表/姓名|部门|实发/张三|销售|8000', '姓名|部门|实发', 1],
  [
    'title and notes',
    '三月工资表/单位：华信||金额单位：元/姓名|部门|实发|备注/张三|销售|8000|',
    '姓名|部门|实发|备注',
    2,
  ],
  ['years', '利润表/科目|2024|2025/营业收入|100|200/营业成本|50|60', '科目|2024|2025', 1],
  [
    'two lines, merged',
    '工资表/姓名|应发|||实发/姓名|基本|奖金|补贴|实发/张三|1|2|3|6/李四|1|2|3|6',
    '姓名|基本|奖金|补贴|实发',
    2,
  ],
  [
    'two lines, not merged',
    '姓名|应发||实发/|基本|奖金|/张三|1|2|3/李四|1|2|3',
    '姓名|基本|奖金|实发',
    1,
  ],
  [
    'the same names in two groups',
    '产品|一季度||二季度|/产品|数量|金额|数量|金额/甲|1|2|3|4/乙|1|2|3|4',
    '产品|一季度-数量|一季度-金额|二季度-数量|二季度-金额',
    1,
  ],
  ['units', '姓名|金额|税额/|（元）|（元）/张三|1|2/李四|1|2', '姓名|金额（元）|税额（元）', 1],
  ['a column without a name', '|一月|二月/销售|100|200/行政|100|200', '|一月|二月', 0],
  ['a remark beside the table', '工资表/姓名|实发/张三|8000|补发/李四|9000', '姓名|实发', 1],
  ['names only', '姓名|部门|电话/张三|销售|010-1/李四|行政|010-2', '姓名|部门|电话', 0],
  ['more cells than names', '甲|/1,5|2|3', '甲|', 0],
  ['an empty form', '登记表/姓名|部门|电话', '姓名|部门|电话', 1],
  ['a remark of as many cells', '单位：华信|2025年3月/科目|金额/收入|100', '科目|金额', 1],
  [
    'years below remarks',
    '单位：华信||金额单位：元/科目|2024|2025/收入|100|200',
    '科目|2024|2025',
    1,
  ],
  [
    'an account above its list',
    '账号：|6222/户名：|华信/日期|摘要|支出|收入/2025-03-01|货款||5/2025-03-02|房租|3|',
    '日期|摘要|支出|收入',
    2,
  ],
  [
    'a short list between notes',
    '支付明细/账号：甲/----/单号|摘要|金额/001|货款|5/002|房租|3/----/共2笔',
    '单号|摘要|金额',
    3,
  ],
  [
    'rows of names and empty cells',
    '姓名|部门|备注/张三|销售|/李四||/王五|行政|',
    '姓名|部门|备注',
    0,
  ],
  ['one column', '姓名/张三/李四', '姓名', 0],
  [
    'a colon in a name',
    '日期|摘要|金额（单位：元）/2024-01-05|房租|5000/2024-02-05|房租|5200',
    '日期|摘要|金额（单位：元）',
    0,
  ],
  [
    'an employer among questions, and a wider record',
    '单位：|姓名|职务/华信|张三|经理/大华|李四|会计',
    '单位：|姓名|职务',
    0,
  ],
  [
    'plans by the year, and a wider record',
    '部门|2024年计划|2025年计划/研发|招聘|扩产|急/行政|搬迁|无',
    '部门|2024年计划|2025年计划',
    0,
  ],
  [
    'questions, and a column without a name',
    '第一题：姓名||第三题：意见/张三|销售|无/李四|行政|加薪',
    '第一题：姓名||第三题：意见',
    0,
  ],
  ['questions', '您的姓名：|您的部门：/张三|销售/李四|行政', '您的姓名：|您的部门：', 0],
  [
    'questions below a title',
    '满意度调查/第一题：姓名|第二题：意见/张三|无/李四|加薪',
    '第一题：姓名|第二题：意见',
    1,
  ],
  ['shifts by the hour', '姓名|早班：8:00-16:00/张三|周一/李四|周二', '姓名|早班：8:00-16:00', 0],
  ['a name again in the first record', '姓名|上午|休/张三|早|休/李四|休|是', '姓名|上午|休', 0],
  ['one column without a name', '客户||状态/远航|上海|/启明||正常', '客户||状态', 0],
  [
    'a title, its date and unit beside it',
    '利润表||单位：元/项目|上午|下午/甲|乙|丙/丁|戊|己',
    '项目|上午|下午',
    1,
  ],
  [
    'a title and anything beside it, above names of figures',
    '费用表|||截至三月底/项目|数量|单价|金额/纸|待定|5|50/笔|20|1|20',
    '项目|数量|单价|金额',
    1,
  ],
  ['a name beside a column without one', '|负责人/税务|张三/审计|李四', '|负责人', 0],
  ['days below a title', '考勤表/姓名|1|2|3/张三|8|8|0/李四|8|4|8', '姓名|1|2|3', 1],
  ['records below a title', '工资/张三|8000/李四|9000', '工资', 0],
  [
    'dates above amounts, or above none yet, and a group’s name',
    '资产负债表/|2024-12-31|2023-12-31/流动资产：/结算备付金|-|-/货币资金|100|80',
    '|2024-12-31|2023-12-31',
    1,
  ],
  [
    'dates, one of them above no amounts at all',
    '资产负债表/项目|2024-12-31|2023-12-31/货币资金|100|-/存货|50|',
    '项目|2024-12-31|2023-12-31',
    1,
  ],
  [
    'dates above the parts of what they merge',
    '应收账款/项目|2024-12-31||2023-12-31|/|余额|坏账|余额|坏账/货款|9|1|8|1/押金|5|0|4|0',
    '项目|2024-12-31-余额|2024-12-31-坏账|2023-12-31-余额|2023-12-31-坏账',
    2,
  ],
  [
    'a date and a number of the form above',
    '日期：|2024-12-31/单号：|1001/品名|数量/纸|9/笔|5',
    '品名|数量',
    2,
  ],
  [
    'a form of several lines, as wide as the table',
    '报销人：张三|部门：销售部|主管：/日期：|2024-03-31|附件：3张/类别|金额|事由/餐费|300|客户/机票|900|上海',
    '类别|金额|事由',
    2,
  ],
  [
    'numbered questions, the first answer unknown',
    '问题1：姓名|2.您的部门：|3.您的年龄：/张三|销售|不详/李四|行政|35/王五|财务|41',
    '问题1：姓名|2.您的部门：|3.您的年龄：',
    0,
  ],
  [
    'numbered questions with the marks to give, the first answer wanting',
    '1：服务（1-5分）|2：环境（1-5分）/未评|未评/5|4/4|4',
    '1：服务（1-5分）|2：环境（1-5分）',
    0,
  ],
  [
    'a currency below the dates, and a first record that is nothing yet',
    "Balance sheet/Item|Note|2024-03-31|2023-03-31/||HK$'000|HK$'000/Deposits|4|–|–/Cash|5|56|43",
    "Item|Note|2024-03-31HK$'000|2023-03-31HK$'000",
    2,
  ],
  ['currencies', '币种|符号/港元|HK$/美元|US$', '币种|符号', 0],
  ['one column of amounts below a title', 'Expenses/|HK$/Rent|500/Water|80', 'Expenses|HK$', 1],
  ['a date alone, and an amount', 'Invoice/Date|2024-03-31/Amount|5000', 'Invoice', 0],
  [
    'questions numbered in words, the first answer unknown',
    '第一题：姓名|第二题：部门|第三题：年龄/张三|销售|不详/李四|行政|35/王五|财务|41',
    '第一题：姓名|第二题：部门|第三题：年龄',
    0,
  ],
  [
    'a form without a table',
    '报销人：张三|日期：2024-03-31/部门：销售部|金额：300',
    '报销人：张三|日期：2024-03-31',
    0,
  ],
  ['a due date above an amount', '借款/到期日|2024-12-31/本金|500000/利率|4.35%', '借款', 0],
  [
    'a time from one date to another',
    '租约/Term|2024-04-01|2026-03-31/Rent|9000/Deposit|1',
    '租约',
    0,
  ],
  [
    'days above hours, one of them not worked',
    '考勤/姓名|2024-03-01|2024-03-02|2024-03-03/张三|8|8|请假/李四|8|4|8',
    '姓名|2024-03-01|2024-03-02|2024-03-03',
    1,
  ],
  [
    'a short list above more remarks',
    '报价单/品名|数量|单价/水杯|100|12/1、含税/2、货到付款/3、三十天内有效',
    '品名|数量|单价',
    1,
  ],
  ['a remark beside a list', '目录/姓名/张三/李四|已离职/王五', '目录', 0],
])('%s', (_, sheet, names, at) => {
  // Nothing between two bars is an empty cell, and rows may differ in length, as a title has one
  // cell only. A slash always begins a new row, so dates in these sheets need hyphens.
  const rows = sheet.split('/').map((row) => row.split('|'));
  // Where no row will do, 0 is expected, even if a title stands there. In "records below a title",
  // 工资 is passed over as a remark and 张三|8000 comes next. But 8000 is no year and has no neighbour
  // that counts up with it, so that row is data and the answer falls back to 工资. Columns without a
  // name must come back as empty strings, not be left out.
  expect(findHeader(rows)).toEqual({ names: names.split('|'), at });
});

// The same cells both times; only `isWide` decides.
test.each([
  ['merged over the table is a title', true, 1],
  ['may name its own column', false, 0],
])('a single value above two columns of words, %s', (_, isWide, at) => {
  // With `isWide` false, the single value counts as a name, because the table is two columns wide
  // and holds no figure and no colon: the header is row 0. With true, 负责人 is a remark, and 部门|姓名
  // at 1 is the first row that can be a header. Leaving `isWide` out gives 1 as well.
  const rows = [['负责人'], ['部门', '姓名'], ['税务', '张三']];
  expect(findHeader(rows, [{ isWide }]).at).toBe(at);
});
