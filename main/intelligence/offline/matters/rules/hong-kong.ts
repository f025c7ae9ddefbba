/*
 * Answers questions on Hong Kong company, tax and employment rules. Where a matched rule has a
 * `figure`, a function here reads amounts, years or a date from the Reading and returns a bold
 * line, or undefined when the question is unclear, which leaves the fixed text. Patterns use
 * simplified characters and lower-case Latin letters without an `i` flag, though the answers are
 * in traditional characters, so a new pattern has to keep to that form. The functions share no
 * changing state; the annual return date alone depends on the clock.
 */
import { periodOf } from '../../reading/period.ts';
import { assign, type Reading } from '../../reading/reading.ts';
import { monthlyWage, WAGE_LABELS } from '../wages.ts';
import { HOW_LONG, HOW_MUCH, type Rule } from './rule.ts';

const dollarFormat = new Intl.NumberFormat('en-HK', { style: 'currency', currency: 'HKD' });
const dollars = (amount: number): string => dollarFormat.format(amount);

/**
 * Differs from amountIn in accepting a named Hong Kong currency. An amount with no currency is
 * taken as Hong Kong dollars, though its unit is still `yuan`.
 */
const moneyIn = ({ figures }: Reading): number | undefined => {
  const amounts = figures.filter(({ unit }) => unit === 'yuan');
  const [amount] = amounts;
  // Nothing is converted, so an amount in another currency gives no figure.
  const isForeign = amount?.currency && !/港|hk|蚊/.test(amount.currency);
  // The length test has to come first: with no amounts, `amount` is undefined and the `!` would
  // hide it.
  return amounts.length === 1 && !amount!.vague && !isForeign ? amount!.value : undefined;
};

function profitsTax(reading: Reading): string | undefined {
  const told = moneyIn(reading);
  // `told &&` passes undefined and 0 through unchanged. A monthly profit is made yearly, as the
  // 2,000,000 band is for a year.
  const profit = told && periodOf(reading.text) === 'everyMonth' ? told * 12 : told;
  // Without a word for profit the amount may be turnover, on which this tax isn't counted.
  if (profit === undefined || !/赚|盈利|利润|溢利|净/.test(reading.text)) return undefined;
  const isCompany = !/独资|合伙|个人|无限公司/.test(reading.text);
  const [low, high] = isCompany ? [0.0825, 0.165] : [0.075, 0.15];
  // A company's 3,000,000 gives 2,000,000 × 8.25% + 1,000,000 × 16.5% = 330,000. `Math.max` keeps
  // the upper band at 0 for smaller profits.
  const tax = Math.min(profit, 2_000_000) * low + Math.max(profit - 2_000_000, 0) * high;
  return `**利得稅：${dollars(tax)}**（${isCompany ? '法團' : '非法團業務'}，兩級制，未計一次性寬減）`;
}

const CAPPED_WAGE = 22_500;
/**
 * Two thirds of the capped 22,500 is 15,000 a year, so at that wage this ceiling is reached after
 * 26 years.
 */
const MOST = 390_000;

function severancePay(reading: Reading): string | undefined {
  const found = assign(reading, WAGE_LABELS);
  const wage = monthlyWage(found);
  const years = reading.figures.find(({ unit }) => unit === 'years')?.value;
  // monthlyWage may give something other than a number, and then nothing is calculated. Two years
  // matches the 24 months that severance pay needs.
  if (typeof wage !== 'number' || years === undefined || years < 2) return undefined;
  // The wage is capped before multiplying, the total after: 30,000 for 5 years gives 22,500 × 2 ×
  // 5 / 3 = 75,000.
  const amount = Math.min((Math.min(wage, CAPPED_WAGE) * 2 * years) / 3, MOST);
  // The years are rounded for display alone; `Number` drops trailing zeros, so 2.50 reads 2.5.
  return `**遣散費或長期服務金：${dollars(amount)}**（${Math.min(wage, CAPPED_WAGE)} × 2/3 × ${Number(years.toFixed(2))} 年）`;
}

/**
 * Taking money out is another matter than paying in, so the three provident fund rules exclude
 * these words through `not`.
 */
const WITHDRAWN = /提早|提前|提取|取回|取出|攞|拎/;

function provident(reading: Reading): string | undefined {
  const told = moneyIn(reading);
  if (told === undefined) return undefined;
  // The limits below are monthly, so a yearly 360,000 becomes 30,000, where 5% just meets the
  // 1,500 cap.
  const income = /年薪|年收入/.test(reading.text) ? told / 12 : told;
  const share = dollars(Math.min(income * 0.05, 1500));
  // An income of 6,000 gives 300 from the employer alone.
  return income < 7100
    ? `**僱主每月供：${share}**（僱員不用供）`
    : `**僱主、僱員每月各供：${share}**`;
}

function propertyTax(reading: Reading): string | undefined {
  const told = moneyIn(reading);
  const rent = told && periodOf(reading.text) === 'everyMonth' ? told * 12 : told;
  // A monthly rent of 20,000 is 240,000 a year; less the 20% allowance, at 15%, that makes 28,800.
  return rent === undefined
    ? undefined
    : `**物業稅：${dollars(rent * 0.8 * 0.15)}**（全年租金 ${dollars(rent)}，未扣差餉）`;
}

/** Rounded up to the dollar, as the stamp is. */
function shareStampDuty(reading: Reading): string | undefined {
  // Dividing by 1,000 is the 0.1% for one side: 250,500 gives 250.5, so 251.
  const price = moneyIn(reading);
  return price === undefined ? undefined : `**買賣雙方各繳：${dollars(Math.ceil(price / 1000))}**`;
}

const written = (day: Date): string =>
  `${day.getFullYear()} 年 ${day.getMonth() + 1} 月 ${day.getDate()} 日`;

/** For the latest anniversary whose return isn't overdue, else for the next one. */
function annualReturnDay({ text }: Reading): string | undefined {
  // A second date would leave it unclear which is the anniversary, so two matches are enough to
  // decline.
  const [date, another] = text.matchAll(/(\d{1,2})月(\d{1,2})[日号]/g);
  if (!date || another || !/成立|注册|周年日/.test(text)) return undefined;
  const [month, day] = [Number(date[1]), Number(date[2])];
  // Date carries surplus days over months and years: 20 December plus 42 is 31 January.
  const dayIn = (year: number, later = 0) => new Date(year, month - 1, day + later);
  const now = new Date();
  // Cut to midnight, so that a deadline falling today still counts as open.
  const today = new Date(now.getFullYear(), now.getMonth(), now.getDate());
  // Last year has to be tried first: on 5 January, the return for a 1 December anniversary is open
  // until 12 January. Next year's deadline lies ahead of today, so `find` succeeds.
  const year = [-1, 0, 1]
    .map((more) => today.getFullYear() + more)
    .find((one) => dayIn(one, 42) >= today)!;
  // A day that the month lacks, such as 30 February, rolls into the next month and gets no figure;
  // nor does 29 February when the chosen year isn't a leap year.
  return dayIn(year).getDate() === day
    ? `**最遲交付日：${written(dayIn(year, 42))}**（周年日 ${written(dayIn(year))}）`
    : undefined;
}

/**
 * Indexed by full years of service; the last entry, 14, also serves for longer ones.
 */
const LEAVE_DAYS = [0, 7, 7, 8, 9, 10, 11, 12, 13, 14];

function leaveDays({ figures }: Reading): string | undefined {
  const years = figures.find(({ unit }) => unit === 'years')?.value;
  // 2.5 years counts as 2 and gives 7 days; 12 years is held at index 9. Under one year gives 0,
  // which is falsy, so no figure is shown.
  const days = years && LEAVE_DAYS[Math.min(Math.floor(years), 9)];
  return days ? `**有薪年假：${days} 天**（受僱滿 ${Math.floor(years)} 年）` : undefined;
}

/** Hong Kong's own rules, in its characters. What changes with each budget isn't among them. */
export const HONG_KONG_RULES: readonly Rule[] = [
  {
    id: 'hk_dividend',
    about: [/派息|股息|分红|红利/, /税/],
    text: '**香港不對股息徵稅**：公司派息不用預扣，股東收取的股息也不用繳稅。股東是內地居民的，內地另有規定。\n\n依據：《稅務條例》（第 112 章）第 26 條',
  },
  {
    id: 'hk_tax_return',
    about: [/报税|bir\d/, /什么时候|多久|几耐|期限|截止|([使要用需])不\1|吗|(?<![怎什])么/],
    text: '**收到稅務局的報稅表就要填報，沒有生意或虧損也一樣。** 利得稅報稅表、僱主報稅表和個別人士報稅表一般要在發出日期起一個月內交回；以報稅表上的日期為準，有稅務代表或電子報稅的可以延期。\n\n依據：《稅務條例》（第 112 章）第 51、52 條',
  },
  {
    id: 'hk_annual_return',
    about: [/周年申报表|nar1/],
    figure: annualReturnDay,
    text: '**本地私人公司的周年申報表（NAR1），在每年的公司成立周年日後 42 日內交付公司註冊處。** 逾期要繳較高的登記費，並可能被檢控。\n\n依據：《公司條例》（第 622 章）第 662 條',
  },
  {
    id: 'hk_tax_payment',
    about: [/利得税|薪俸税|物业税|暂缴税/, /什么时候.{0,4}[交缴付]|[交缴]税.{0,4}期限|迟[交缴]/],
    text: '**稅款按稅務局繳稅通知書上的日期繳交，一般分兩期**：首期是上年度的稅款和 75% 暫繳稅，次期是其餘 25%。逾期要加 5% 附加費，六個月後仍未繳清的再加 10%。\n\n依據：《稅務條例》（第 112 章）第 71 條',
  },
  {
    id: 'hk_profits_tax',
    about: [
      /利得税|离岸|公司税|企业所得税|(?:公司|生意|业务).{0,12}(?:赚|盈利|利润|交税|税率|交多少税)/,
      HOW_MUCH,
    ],
    not: /申报期|报税表|期限|薪俸/,
    figure: profitsTax,
    text: '**香港利得稅採兩級制**：法團首 200 萬港元應評稅利潤 8.25%，其後 16.5%；非法團業務首 200 萬港元 7.5%，其後 15%。一組有關連的實體只有一間可用兩級稅率。只就源自香港的利潤徵稅。\n\n依據：《稅務條例》（第 112 章）第 14 條、附表 8B',
  },
  {
    id: 'hk_property_tax',
    about: [/物业税|(?:收租|租金|月租|出租).{0,12}税/],
    not: /印花税/,
    figure: propertyTax,
    text: '**香港物業稅是應評稅淨值的 15%**：租金收入減去業主繳付的差餉，再減 20% 修葺及支出免稅額。公司收租繳利得稅的，可以申請豁免物業稅。\n\n依據：《稅務條例》（第 112 章）第 5、5B 條',
  },
  {
    id: 'hk_company_changes',
    about: [
      /(?:董事|公司秘书|注册(?:办事处|地址)).{0,16}(?:更改|变更|辞职|委任|更换|离任)|(?:更改|变更|委任|更换).{0,8}(?:董事|公司秘书|注册(?:办事处|地址))|nd2a|nr1/,
    ],
    text: '**更改董事、公司秘書或註冊辦事處地址，須在 15 日內通知公司註冊處**：人事變動用表格 ND2A，地址用 NR1。\n\n依據：《公司條例》（第 622 章）第 645、652、658 條',
  },
  {
    id: 'hk_employer_forms',
    about: [/ir56|(?:入职|新员工|离职|辞职|解雇|离港).{0,12}(?:(?<!代)表|税务局)/],
    not: /薪俸税/,
    text: '**僱主向稅務局申報僱員**：每年的薪酬填 IR56B；新入職 3 個月內交 IR56E；離職最少 1 個月前交 IR56F；離港最少 1 個月前交 IR56G，並暫扣應付給他的款項，直至收到同意釋款書或滿 1 個月。\n\n依據：《稅務條例》（第 112 章）第 52 條',
  },
  {
    id: 'hk_general_meeting',
    about: [/周年(?:成员|股东)?大会|agm/],
    text: '**私人公司的周年成員大會，在會計參照期結束後 9 個月內舉行**；只有一名成員的公司，或全體成員書面決議通過所有事項的，不用舉行。\n\n依據：《公司條例》（第 622 章）第 610、612 條',
  },
  {
    id: 'hk_audit',
    about: [/审计|核数/, /([使要用需])不\1|吗|(?<![怎什])么|豁免|可不可以/],
    not: /税|费|师(?:可以|能|是)/,
    text: '**香港的公司每年都要由執業會計師審計財務報表**，規模小或沒有生意也一樣；已向公司註冊處申報為不活動的公司除外。\n\n依據：《公司條例》（第 622 章）第 9 部',
  },
  {
    id: 'hk_records',
    about: [/账簿|帐簿|账目|帐目|单据|会计记录|业务记录/, /保[存留]|保管/],
    text: '**業務記錄最少保存 7 年**，由交易完成時起計。\n\n依據：《稅務條例》（第 112 章）第 51C 條；《公司條例》（第 622 章）第 377 條',
  },
  {
    id: 'hk_salaries_tax',
    about: [/薪俸税|个税|个人所得税|(?:打工|工资|人工|薪|收入|年终奖|花红|双粮).{0,16}税/],
    text: '**香港沒有內地的個人所得稅，工資繳納薪俸稅**：應課稅入息實額按累進稅率 2%、6%、10%、14%（每級 5 萬港元），其餘 17%；或按標準稅率 15%（首 500 萬港元，其後 16%）計算，取較低者。\n\n免稅額和寬減每年由財政預算案決定，本機不能替你算出稅款，請用稅務局網站的稅款計算機。\n\n依據：《稅務條例》（第 112 章）第 13 條、附表 1、附表 2',
  },
  {
    id: 'hk_vat',
    about: [/vat|销售税|消费税|gst/],
    text: '**香港不設增值稅（VAT）或銷售稅。**',
  },
  {
    id: 'hk_share_stamp_duty',
    about: [/印花税/, /股[份票权]/],
    figure: shareStampDuty,
    text: '**香港股份轉讓的印花稅：買賣雙方各繳 0.1%**，按成交價或股份價值的較高者計算；私人公司的轉讓文書另繳 5 港元。\n\n依據：《印花稅條例》（第 117 章）附表 1 第 2 類',
  },
  {
    id: 'hk_provident_fund_exempt',
    about: [/强积金|强制性公积金|mpf/, /岁|外佣|家佣|家务|豁免/],
    not: WITHDRAWN,
    text: '**不用參加強積金的有**：未滿 18 歲或已滿 65 歲的僱員、家務僱員（包括外傭），以及受僱少於 60 天的人；建造業和飲食業的臨時僱員除外。\n\n依據：《強制性公積金計劃條例》（第 485 章）第 4 條、附表 1',
  },
  {
    id: 'hk_provident_fund_days',
    about: [/强积金|强制性公积金|mpf/, /什么时候|几号|期限|截止|[迟逾]|过期|开始/],
    not: new RegExp(`${WITHDRAWN.source}|^(?!.*[迟逾]).*多少`),
    text: '**強積金供款日是每月 10 日**，繳交上一個月的供款；逾期的另加 5% 附加費。新僱員受僱滿 60 天就要參加計劃：僱主由受僱首日起供，僱員首 30 天及緊接的不完整糧期不用供。\n\n依據：《強制性公積金計劃條例》（第 485 章）第 7、7A 條及《強制性公積金計劃（一般）規例》',
  },
  {
    id: 'hk_provident_fund',
    about: [/强积金|强制性公积金|mpf|公积金|社保|五险一金/, HOW_MUCH],
    not: new RegExp(`${WITHDRAWN.source}|退休`),
    figure: provident,
    text: '**強積金：僱主和僱員各供款有關入息的 5%**，每月各以 1,500 港元為上限（入息 30,000 港元或以上）。月入少於 7,100 港元的僱員不用供款，僱主仍要供。香港沒有內地的「五險一金」。\n\n依據：《強制性公積金計劃條例》（第 485 章）第 7A、9、10 條、附表 2、附表 3',
  },
  {
    id: 'hk_severance',
    about: [/遣散费|长期服务金|裁员|炒|辞退|解雇|补偿|赔偿|n\+1/, HOW_MUCH],
    not: /工伤|交通|通知期|代通知金/,
    figure: severancePay,
    text: '**香港的遣散費和長期服務金**：每服務滿一年，為最後一個月工資的三分之二（工資以 22,500 港元為上限），不足一年的按比例，最多 390,000 港元。遣散費適用於受僱滿 24 個月而因裁員被解僱；長期服務金適用於受僱滿 5 年而被解僱（嚴重過失除外）。兩者只付一項。2025 年 5 月 1 日前的年資，按當時的工資計算，並可用僱主的強積金供款對沖。\n\n依據：《僱傭條例》（第 57 章）第 31B、31G、31R、31V 條',
  },
  {
    id: 'hk_notice',
    about: [/试用期|通知期|代通知金|提前.{0,4}通知|辞职|离职/, /多|几|怎么|如何|要|什么时候/],
    not: /年假|大假|表|税/,
    text: '**香港終止僱傭合約的通知期**：合約有訂明的按合約，但不少於 7 天；沒有訂明的，不少於一個月。試用期首月不用通知，其後按合約、不少於 7 天。可以用相等於通知期工資的代通知金代替。\n\n依據：《僱傭條例》（第 57 章）第 6、7 條',
  },
  {
    id: 'hk_annual_leave',
    about: [/年假|年休假|大假/],
    figure: leaveDays,
    text: '**香港有薪年假**：受僱每滿 12 個月後可享，第 1、2 年各 7 天，第 3 年起每年加 1 天，第 9 年起 14 天。離職時未放的年假要折算成工資；當年度做滿 3 個月的，按比例計算。\n\n依據：《僱傭條例》（第 57 章）第 41AA、41D 條',
  },
  {
    id: 'hk_statutory_holidays',
    about: [/法定假[日期]|劳工假|红日|公众假期/],
    text: '**香港法定假日（勞工假期）2026 年起每年 15 天**，2028 年起 16 天，2030 年起 17 天。受僱滿 3 個月的有薪，為每日平均工資；不可以用錢代替放假。\n\n依據：《僱傭條例》（第 57 章）第 39、40、41 條',
  },
  {
    id: 'hk_overtime',
    about: [/加班|超时工作|ot费/, HOW_MUCH],
    text: '**香港法例沒有規定加班費的倍數**，按僱傭合約計算；連同加班時數，工資不可低於法定最低工資。法定假日要上班的，須另定假日補回。\n\n依據：《僱傭條例》（第 57 章）第 39 條；《最低工資條例》（第 608 章）',
  },
  {
    id: 'hk_maternity_leave',
    about: [/产假|侍产假|陪产假/],
    text: '**香港法定產假 14 星期，侍產假 5 天。** 受僱滿 40 星期的有薪，為每日平均工資的五分之四。\n\n依據：《僱傭條例》（第 57 章）第 12、14、15E、15K 條',
  },
  {
    id: 'hk_sick_leave',
    about: [/病假|疾病津贴/],
    text: '**香港有薪病假**：受僱首 12 個月每月累積 2 天，其後每月 4 天，最多 120 天。連續病假不少於 4 天並有醫生證明的，疾病津貼為每日平均工資的五分之四。\n\n依據：《僱傭條例》（第 57 章）第 33、35 條',
  },
  {
    id: 'hk_limitation',
    about: [/时效|追(?:债|讨|数)|欠[债款钱租]|(?:起诉|(?<![报公广])告|打官司)/, HOW_LONG],
    not: /劳资|工伤/,
    text: '**香港追討合約債項的時效是 6 年**，從違約之日起算；以契據訂立的 12 年，人身傷害 3 年。\n\n依據：《時效條例》（第 347 章）第 4、27 條',
  },
  {
    id: 'hk_small_claims',
    about: [/小额钱债/],
    text: '**小額錢債審裁處處理不超過 75,000 港元的申索**，雙方不可由律師代表。\n\n依據：《小額錢債審裁處條例》（第 338 章）',
  },
];
