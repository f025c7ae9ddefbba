import { MAINLAND_PLACES } from '../../../support/values/places.ts';
import { groupAmounts } from '#bridge/calculators/rows.ts';
import { HIGHEST_WAGE_CAP } from '../../../calc/rates/labor.ts';
import { handleCalcLaborCompensation } from '../../../calc/labor-compensation.ts';
import { assign, type Labels, type Reading } from '../reading/reading.ts';
import { figures, yuan, type Reply } from './matter.ts';
import { monthlyWage, peopleIn, WAGE_LABELS } from './wages.ts';

const ENDS =
  /辞退|解雇|解聘|开除|炒(?:鱿鱼|掉|了)?|裁员|被?裁|优化|解除|终止|离职|辞职|不续|到期|倒闭|破产|关门|解散|遣散|搬[到去走迁]|赶走|劝退|退回|不用来|别来|走人|想走|不干了|被开(?!庭)|开了我|开掉|n(?:\+|加)1|2n|经济补偿|(?<!拆迁|征地|征收)补偿金/;
const PAYS = /补偿|赔偿|[赔补]|n(?:\+|加)1|2n|(?<![a-z])n是|(?:给|付|拿|要).{0,6}(?:多少|钱)/;
/** A loan, a lease or a contract for services ends too, and whoever asks for a court's fee isn't asking what he is owed. */
const NO_JOB =
  /诉讼费|受理费|起诉费|^(?!.*(?:薪|工资|辞退|开除|解雇|裁员)).*(?:借款|借[了条给]|欠条|货款|工程款|没还|不还|还[款钱]|房东|租客|租约|租期|租金|(?:租赁|代理|经销|加盟|买卖|采购|装修|施工)合同|[月年欠]租|[月年]费|服务费|[承出]租[人方])/;
/** These have rules of their own, and other figures. */
const OTHERWISE =
  /工伤|职业病|怀孕|孕|产假|哺乳|医疗期|退休|实习|兼职|非全日制|劳务|外包|竞业|期权|没签|未签|双倍|二倍工资|违约金|个税|交税|年假|加班|给公司赔|(?:员工|我)(?:单方面?|自己)?(?:违法|擅自)|赔给?公司|赔偿公司|公司损失/;

const LABELS = {
  ...WAGE_LABELS,
  /** 上海平均工资 is one, 我平均工资 is a wage. */
  average: {
    words: new RegExp(
      `(?:当地|本地|本市|全市|社会|上年度?|职工|社平)+(?:月|年)?(?:平均)?工资|(?:${MAINLAND_PLACES})市?的?(?:月|年)?平均工资`,
    ),
  },
  years: {
    unit: 'years',
    words: /工作|上班|工龄|司龄|入职|干|做|待|呆|服务|任职|在职|满|年限|在.{0,6}(?:公司|单位|厂)/,
  },
  // 拖欠工资三个月, 提前一个月, 合同还有半年
  other: { unit: 'years', words: /拖?欠|没发|提前|还有|还剩|合同期?|签了|试用期/ },
} satisfies Labels<string>;

const EXAMPLE = '月薪 8000，工作 3 年，被辞退能赔多少';
const BASIS = '《劳动合同法》第 40、46、47、87 条';

const asked = (missing: string[], bare: string): Reply => ({
  is: 'asked',
  topic: '补偿金',
  missing,
  example: EXAMPLE,
  bare,
});

type Reason = 'mutual' | 'no_fault' | 'layoff' | 'illegal' | 'constructive' | 'expiry_not_renew';

const REASONS: readonly [Reason, RegExp][] = [
  ['illegal', /违法|非法|无故|无理由|没有?理由|没有?原因|2n/],
  ['no_fault', /n(?:\+|加)1|(?:没|未|不)有?(?:提前|预先)|代通知金|不胜任|不能胜任/],
  [
    'constructive',
    /(?<!公司)被迫|(?:拖欠|欠|不发|没发)[^,]{0,4}(?:工资|薪)|(?:没|不|未)[交缴]?(?:给我)?[交缴]?社保/,
  ],
  ['expiry_not_renew', /不(?:再|肯|愿意?|跟我|和我)*续/],
  ['mutual', /协商/],
  ['layoff', /裁|优化|倒闭|破产|关门|解散/],
];

/** From the day of hire to the end of the last one; nothing when missing days decide between two results. */
function yearsBetween([year = 0, month, day]: number[], [toYear = 0, toMonth, toDay]: number[]) {
  if (!month || !toMonth) return undefined;
  const isExact = Boolean(day && toDay);
  // Who leaves on 31 December has worked until 1 January.
  const end = new Date(toYear, toMonth - 1, isExact ? toDay! + 1 : 1);
  const months =
    (end.getFullYear() - year) * 12 +
    (end.getMonth() + 1 - month) -
    (isExact && day! > end.getDate() ? 1 : 0);
  if (months < 0 || (!isExact && months % 6 === 0)) return undefined;
  // Three years and two weeks are more than three years; an anniversary isn't.
  const isMore =
    isExact && new Date(year, month - 1 + months, day) < new Date(toYear, toMonth - 1, toDay);
  return (months + (isMore || months === 0 ? 0.5 : 0)) / 12;
}

/** 2018 年 3 月入职, 2025 年 6 月 1 日离职 */
function yearsByDates({ text, figures: all }: Reading, now: Date): number | undefined {
  const today = [now.getFullYear(), now.getMonth() + 1, now.getDate()];
  const [hired, left = today, ...more] = all.flatMap(({ date }) => (date ? [date] : []));
  const isHire = /入职|进.{0,4}(?:公司|单位|厂)|开始|上班|工作/.test(text);
  return hired && isHire && more.length === 0 ? yearsBetween(hired, left) : undefined;
}

/** Nobody is owed anything who leaves by himself, or is dismissed for what he did. */
function nothingOwed({ text }: Reading): Reply | undefined {
  const rule = (words: string): Reply => ({ is: 'rule', name: 'labor_n1', text: words });
  // Whoever is made to sign his own notice hasn't given it.
  if (/被迫|欠薪|拖欠|社保|[让逼叫][我他她]|不签(?!.{0,4}证明)/.test(text)) return undefined;
  if (
    /(?:自己|主动|自愿|自行|单方面?)(?:提出?|要求|想|要)?(?:辞职|离职|走|不干)|我(?:想|要)?(?:辞职|不续)/.test(
      text,
    )
  )
    return rule(
      '**自己辞职，一般没有经济补偿。** 例外是公司有过错（拖欠工资、不缴社保、不提供劳动条件等），你以此为由解除合同的，公司要按工作年限支付经济补偿。\n\n依据：《劳动合同法》第 38、46 条。合同到期时，公司维持或提高条件而你不续签的，也没有补偿。',
    );
  if (/违纪|旷工|过错|被判刑|失职/.test(text) && !/[没无]有?(?:违纪|旷工|过错)/.test(text))
    return rule(
      '**因严重违纪、严重失职等被合法辞退的，没有经济补偿。** 公司要有经过民主程序并公示的制度，并能证明违纪的事实；证明不了的，属于违法解除，要付经济补偿标准的二倍（2N）。\n\n依据：《劳动合同法》第 39、48、87 条。',
    );
  return undefined;
}

interface Facts {
  salary: number;
  years: number;
  cap: number | undefined;
}

const argsFor = (reason: Reason, { salary, years, cap }: Facts): string[] => [
  '--salary',
  `${Math.round(salary * 100) / 100}`,
  '--years',
  `${years}`,
  '--type',
  reason,
  ...(reason === 'no_fault' ? ['--proxy-notice'] : []),
  ...(cap ? ['--avg-salary-3x', `${cap}`] : []),
];

/** Who was only 辞退 learns what each way of it is worth. */
function everyWay(facts: Facts, assumes: string[]): Reply {
  const result = (reason: Reason) => handleCalcLaborCompensation(argsFor(reason, facts));
  const row = (name: string, reason: Reason) => {
    const { formula, total_compensation: total } = result(reason) as Record<string, string>;
    return `| ${name} | ${groupAmounts(formula!)} | **${yuan(Number(total))}** |`;
  };
  const { uncapped } = result('mutual') as Record<string, string>;
  return figures(
    'calc_labor_compensation',
    '经济补偿金计算结果',
    [
      '能拿多少，取决于公司怎样辞退：',
      '',
      '| 情形 | 计算 | 金额 |',
      '|---|---|---:|',
      row('协商解除、裁员，或合法辞退并提前 30 日通知（N）', 'mutual'),
      row('合法辞退，但没有提前 30 日通知（N+1）', 'no_fault'),
      row('违法辞退：没有法定理由或没走程序（2N）', 'illegal'),
      '| 因严重违纪被合法辞退 | — | 没有补偿 |',
      '',
      `- **法律依据**：${BASIS}`,
    ],
    uncapped ? [...assumes, `${uncapped}。`] : assumes,
  );
}

/** What an employer owes when a contract ends. */
export function severance(reading: Reading, now = new Date()): Reply | undefined {
  const { text } = reading;
  // Whoever tells wage and time wants to know what they come to.
  const units = reading.figures.map(({ unit }) => unit);
  const tellsBoth = units.includes('yuan') && (units.includes('years') || units.includes('date'));
  if (!ENDS.test(text) || !(PAYS.test(text) || tellsBoth) || OTHERWISE.test(text)) return undefined;
  if (NO_JOB.test(text)) return undefined;
  const owed = nothingOwed(reading);
  if (owed) return owed;

  const found = assign(reading, LABELS);
  const { told, open } = found;
  const byDates = yearsByDates(reading, now);
  const years =
    told.years ??
    open.find(({ unit }) => unit === 'years')?.value ??
    byDates ??
    // A contract that runs out was worked for.
    (/到期|不续/.test(text) ? told.other : undefined);
  const money = open.filter(({ unit }) => unit === 'yuan');
  const wage = monthlyWage(found);
  // 辞退要补偿吗 and 经济补偿怎么算 ask for the rule.
  if (wage === undefined && years === undefined && money.length === 0) {
    return /多少/.test(text) ? asked(['月薪或年薪', '工作年限'], '工资') : undefined;
  }
  const missing = [
    (wage === undefined || wage === 'open') && '月薪或年薪',
    years === undefined && '工作年限',
    (found.unclear || open.some(({ vague }) => vague)) && '确切的月薪和工作年限（几年几个月）',
    money.length > 0 &&
      wage !== undefined &&
      `${money.map(({ value }) => value).join('、')} 元是什么`,
    typeof wage === 'number' &&
      wage > HIGHEST_WAGE_CAP &&
      !told.average &&
      '当地职工月平均工资（月薪按它的三倍封顶，年限最多算 12 年）',
  ].filter((one) => one !== false);
  if (missing.length > 0 || typeof wage !== 'number' || years === undefined)
    return asked(
      missing,
      typeof wage !== 'number' ? '工资' : years === undefined ? '工作…年' : '当地平均工资',
    );

  const facts = { salary: wage, years, cap: told.average && told.average * 3 };
  const reasons = REASONS.filter(([, words]) => words.test(text)).map(([reason]) => reason);
  const people = peopleIn(reading);
  const assumes = [
    people > 1 && `这是一个人的金额；${people} 人条件相同的，合计再乘以 ${people}。`,
    '月工资是离职前十二个月的平均应得工资，含奖金和津贴。',
    years === byDates && '工作年限按问题里的日期计算；没有写离职日期的，算到今天。',
  ].filter((one) => typeof one === 'string');
  const [reason] = reasons;
  if (!reason || (/n(?:\+|加)1/.test(text) && /2n/.test(text))) return everyWay(facts, assumes);
  return {
    is: 'calculated',
    name: 'calc_labor_compensation',
    args: argsFor(reason, facts),
    assumes,
  };
}
