/*
 * Checks how the rows of one sheet are parted into tables, by the same two steps as in `parseCsv`:
 * `firstHeader` finds the first header, and `splitTables` gets it with the rows below. Most cases
 * weigh a new table against a mere group of the same one, since both may follow an empty row or a
 * line with a single value. The last test looks at the unit that a table takes from its title.
 */
import { expect, test } from 'vitest';
import { firstHeader, splitTables } from './split-tables.ts';

/**
 * A header and two records. Put twice into a sheet with 二月 between, it must come back as two equal
 * tables.
 */
const LEDGER = '客户|到期日|金额/远洋|2025-05-01|1000/启明|2025-05-03|2000';

/** Each sheet's rows are divided by `/`; an empty one is empty in the sheet too. */
test.each<[string, string, string[]]>([
  [
    'one table with an empty row in it',
    `${LEDGER}//海港|2025-05-04|3000`,
    [`${LEDGER}/海港|2025-05-04|3000`],
  ],
  [
    'a second table of other columns, wider than the first',
    `一、应收/${LEDGER}//二、应付/供应商|开户行|到期日|金额|备注/大华|工行|2025-05-05|500|急/立信|建行|2025-05-08|700|缓`,
    [
      LEDGER,
      '供应商|开户行|到期日|金额|备注/大华|工行|2025-05-05|500|急/立信|建行|2025-05-08|700|缓',
    ],
  ],
  ['a title straight above the second', `${LEDGER}/二月/${LEDGER}`, [LEDGER, LEDGER]],
  [
    'data that has a word for an amount, below an empty row or a group’s name',
    `${LEDGER}//海港|待定|待定/南沙|2025-05-06|50/华东区/北辰|待定|未付/立信|2025-05-07|60`,
    [`${LEDGER}/海港|待定|待定/南沙|2025-05-06|50/华东区/北辰|待定|未付/立信|2025-05-07|60`],
  ],
  [
    'statements of other periods',
    '资产负债表/项目|2024-12-31|2023-12-31/货币资金|9|8/存货|3|2//利润表/项目|2024|2023/收入|7|6/成本|5|4',
    ['项目|2024-12-31|2023-12-31/货币资金|9|8/存货|3|2', '项目|2024|2023/收入|7|6/成本|5|4'],
  ],
  [
    'numbered titles, and one below an empty row with its unit beside it',
    '一、人员/姓名|岗位|工资/张三|工程师|8000/李四|设计师|9000/二、设备/设备|供应商|金额/服务器|远航|35000/电脑|启明|5000//差旅||单位：元/目的地|出行人|花费/上海|张三|900/北京|李四|800',
    [
      '姓名|岗位|工资/张三|工程师|8000/李四|设计师|9000',
      '设备|供应商|金额/服务器|远航|35000/电脑|启明|5000',
      '目的地|出行人|花费/上海|张三|900/北京|李四|800',
    ],
  ],
  [
    'a numbered title with a word of the header straight below it',
    '1、人员/姓名|岗位|工资/张三|工程师|8000/2、设备/设备|供应商|金额/服务器|远航|35000',
    ['姓名|岗位|工资/张三|工程师|8000', '设备|供应商|金额/服务器|远航|35000'],
  ],
  [
    'groups below a title, the first price of each wanting',
    '价目表/品名|单位|单价/一、纸品/纸|包|25/二、定制/名片|盒|面议/海报|张|30',
    ['品名|单位|单价/一、纸品/纸|包|25/二、定制/名片|盒|面议/海报|张|30'],
  ],
  [
    'a group that has a unit or a word of the others',
    '价目表/品名|单位|单价/笔|盒|25/纸|包|2//定制/名片|盒|面议/海报|张|30',
    ['品名|单位|单价/笔|盒|25/纸|包|2/定制/名片|盒|面议/海报|张|30'],
  ],
  [
    'a group whose first price is to be agreed, and nothing like it above',
    '价目表/品名|规格|单价/名片|盒|25/海报|张|30//定制/展架|按稿|面议/画册|每页|200',
    ['品名|规格|单价/名片|盒|25/海报|张|30/定制/展架|按稿|面议/画册|每页|200'],
  ],
  [
    'such a group in traditional characters',
    '報價單/品名|規格|單價/筆|藍|25//訂製/名片|彩色|面議/海報|張|30',
    ['品名|規格|單價/筆|藍|25/訂製/名片|彩色|面議/海報|張|30'],
  ],
  [
    'a group whose records are numbered on',
    '发货/单号|客户|箱数/SH01|远洋|12//次日/SH03|启明|自提/SH04|大华|5',
    ['单号|客户|箱数/SH01|远洋|12/次日/SH03|启明|自提/SH04|大华|5'],
  ],
  [
    'a group that has one word for two marks',
    '成绩/姓名|语文|数学/小明|92|88//二班/小刚|请假|请假/小丽|90|91',
    ['姓名|语文|数学/小明|92|88/二班/小刚|请假|请假/小丽|90|91'],
  ],
  [
    'an account above its list',
    '账号|6222/户名|华信//日期|摘要|支出/2025-03-01|货款|5/2025-03-02|房租|3',
    ['日期|摘要|支出/2025-03-01|货款|5/2025-03-02|房租|3'],
  ],
  [
    'an account straight above its list',
    '户名|华信|账号|6222|/日期|摘要|支出|收入|余额/2025-03-01|货款||5|9/2025-03-02|房租|3||6',
    ['日期|摘要|支出|收入|余额/2025-03-01|货款||5|9/2025-03-02|房租|3||6'],
  ],
  [
    'a ledger’s account that begins without a balance',
    '明细账/日期|摘要|借方|方向|余额/1月5日|销售|50|借|50//2202 应付账款/1月|期初余额||平|/2024-02-05|付款|70|借|70',
    [
      '日期|摘要|借方|方向|余额/1月5日|销售|50|借|50/2202 应付账款/1月|期初余额||平|/2024-02-05|付款|70|借|70',
    ],
  ],
  [
    'records without their price first in a group, and a fee alone at a table’s end',
    '品名|单位|单价/笔|支|2//定制/名片|盒|面议/海报|张|30/设计费//品名|单位|单价/纸|包|25',
    ['品名|单位|单价/笔|支|2/定制/名片|盒|面议/海报|张|30/设计费', '品名|单位|单价/纸|包|25'],
  ],
  [
    'a long list in two columns',
    '姓名|电话|姓名|电话/甲|1|丙|3/乙|2',
    ['姓名|电话/甲|1/乙|2', '姓名|电话/丙|3'],
  ],
  [
    'tables side by side',
    '客户|金额||费用|金额/甲|1||房租|3/乙|2',
    ['客户|金额/甲|1/乙|2', '费用|金额/房租|3'],
  ],
  [
    'a table without a name for its first and last column',
    '|摘要|金额|/2024-01-05|房租|5|已付/2024-01-06|水费|8|',
    ['|摘要|金额|/2024-01-05|房租|5|已付/2024-01-06|水费|8|'],
  ],
  ['a table with an empty column', '姓名||金额/甲||1/乙||2', ['姓名||金额/甲||1/乙||2']],
])('%s', (_, sheet, tables) => {
  // Numbers are given before the empty rows go, so a gap in them is all that is left of an empty
  // row. After the three rows of `LEDGER` and an empty one, 海港 has number 5. Filtering first would
  // hide every such gap.
  const rows = sheet
    .split('/')
    .map((row, at) => ({ number: at + 1, cells: row.split('|') }))
    .filter(({ cells }) => cells.some(Boolean));
  const header = firstHeader(rows);
  // `header.at` is an index into the rows that are left, not a row's `number`.
  const found = splitTables(header, rows.slice(header.at + 1));
  // Writes each table back in the notation of the sheet, header first. A title between two tables
  // is expected in neither, but the name of a group, such as 华东区, stays as a row. Units aren't
  // compared here.
  expect(
    found.map((table) => [table.header, ...table.rows].map((row) => row.join('|')).join('/')),
  ).toEqual(tables);
});

// Different signs and scripts for one currency must give one unit, and 千 or 万 has to stay, or
// amounts would be off by that factor.
test.each([
  ['單位：HK$', '港元'],
  ['單位：港幣', '港元'],
  ['单位：千港元', '千港元'],
  ['金额单位：人民币 万元', '万元'],
])('the unit in "%s" is %s', (title, unit) => {
  const cells = [[title], ['客户', '金额'], ['远洋', '1000']];
  const rows = cells.map((row, at) => ({ number: at + 1, cells: row }));
  const header = firstHeader(rows);
  // The slice leaves out at least the first row, so `splitTables` never gets the title among its
  // rows. The unit has to reach it through what `firstHeader` returns.
  expect(splitTables(header, rows.slice(header.at + 1))[0]?.unit).toBe(unit);
});
