/*
 * Answers questions about employment law from a list of rules, and computes overtime, leave,
 * double wages, the arbitration deadline and the injury grant where the question tells enough.
 * Wages are read by assign with WAGE_LABELS and turned into a monthly or hourly figure by the wage
 * helpers; spans of time come through timeIn. Each calculating function is hung on a rule as its
 * `figure`, beside a general text, and returns undefined if a fact it needs is missing or
 * ambiguous.
 */
import { twoDigits } from '#bridge/rules/local-day.ts';
import { cents } from '../../../../calc/money.ts';
import { handleCalcStatute } from '../../../../calc/statute.ts';
import { assign, type Reading } from '../../reading/reading.ts';
import { yuan } from '../matter.ts';
import { DAYS_A_MONTH, hourlyWage, monthlyWage, peopleIn, WAGE_LABELS } from '../wages.ts';
import { HOW_LONG, HOW_MUCH, prepared, type Rule } from './rule.ts';

/**
 * monthlyWage can return something other than a number, and an assignment can be unclear; both are
 * turned into undefined, so callers have one case to test.
 */
function wageIn(reading: Reading): number | undefined {
  const found = assign(reading, WAGE_LABELS);
  const wage = monthlyWage(found);
  return typeof wage === 'number' && !found.unclear ? wage : undefined;
}

/**
 * A unit that occurs twice gives undefined just like one that is absent, because picking either
 * figure would be a guess.
 */
const timeIn = ({ figures }: Reading, unit: 'hours' | 'days' | 'years'): number | undefined => {
  const found = figures.filter((one) => one.unit === unit);
  return found.length === 1 ? found[0]!.value : undefined;
};

/**
 * The overtime_rate rule builds its pattern from the source of this one and of REST_DAY, so a word
 * added here changes both which questions it meets and the factor overtimePay picks.
 */
const HOLIDAY = /法定|国庆|春节|过年|除夕|元旦|清明|五一|劳动节|端午|中秋|初[一二三]|十一加班/;
const REST_DAY = /周[末六日天]|星期[六日天]|休息日|双休/;

function overtimePay(reading: Reading): string | undefined {
  const { text } = reading;
  // The order settles overlaps: a holiday that falls on a weekend pays 3, not 2. Without a word
  // for the kind of day there is no factor, and so no sum.
  const factor = HOLIDAY.test(text)
    ? 3
    : REST_DAY.test(text)
      ? 2
      : /工作日|平时|平日|下班|晚上|延长|周[一二三四五]/.test(text)
        ? 1.5
        : undefined;
  const found = assign(reading, WAGE_LABELS);
  const wage = found.unclear ? undefined : hourlyWage(found);
  const days = timeIn(reading, 'days');
  // A day counts as eight hours, so 2 days make 16. The `&&` passes a missing number of days on as
  // undefined instead of NaN.
  const hours = timeIn(reading, 'hours') ?? (days && days * 8);
  if (wage === undefined || hours === undefined || factor === undefined) return undefined;
  // Rounded for one person before it is multiplied, so the total agrees with the amount shown for
  // each. At 50 an hour, 16 hours on a rest day come to 1,600, and three people get 4,800
  // together.
  const pay = cents(wage.pay * hours * factor);
  const people = peopleIn(reading);
  const all = people > 1 ? `${people} 人合计 ${yuan(pay * people)}，每人 ` : '';
  return `**加班费：${all}${yuan(pay)}**（${wage.formula} × ${hours} 小时 × ${factor * 100}%）${factor === 2 ? '，前提是没有安排补休' : ''}`;
}

const BY_YEARS = /工作|工龄|上班|干|入职|做/;

function leaveDays(reading: Reading): string | undefined {
  const { text } = reading;
  const wage = wageIn(reading);
  const days = timeIn(reading, 'days');
  // Pay for unused leave is tried first and needs a wage, days and a word such as 没休; otherwise
  // the function goes on to how many days are due.
  if (
    /没休|未休|不休|没有休|折(?:算|现)|补/.test(text) &&
    wage !== undefined &&
    days !== undefined
  ) {
    // Two daily wages, as the normal pay is counted apart: 8,700 ÷ 21.75 is 400, and 5 days at
    // twice that are 4,000.
    const extra = cents((wage / DAYS_A_MONTH) * days * 2);
    return `**未休年假另付 ${yuan(extra)}**（${wage} ÷ 21.75 × ${days} 天 × 200%，正常工资之外）`;
  }
  const years = timeIn(reading, 'years');
  if (years === undefined || !BY_YEARS.test(text)) return undefined;
  // Lower bounds are inclusive: exactly 10 years gives 10 days, 9.9 years still 5, and 20 or more
  // gives 15.
  const due = years < 1 ? 0 : years < 10 ? 5 : years < 20 ? 10 : 15;
  return due === 0
    ? '**连续工作满一年后才有年假。**'
    : `**${due} 天**（按累计工作 ${Number(years.toFixed(1))} 年）`;
}

/** The second month until the twelfth: eleven months at the most. */
function doubleWage(reading: Reading): string | undefined {
  const wage = wageIn(reading);
  const years = timeIn(reading, 'years');
  if (wage === undefined || years === undefined) return undefined;
  // The first month is taken off and the result kept within 0 and 11: half a year gives 5 months,
  // two years give 23 and are cut to 11. At 8,000 the five months come to 40,000.
  const months = Math.min(Math.max(Math.round(years * 12) - 1, 0), 11);
  return `**另付的一倍工资：${yuan(wage * months)}**（${wage} × ${months} 个月，没有超过仲裁时效）`;
}

/** A year from the last day of work, when the question names that day. */
function lastDayToArbitrate({ text, figures }: Reading): string | undefined {
  if (!/辞退|离职|辞职|解除|开除|裁员|被裁/.test(text)) return undefined;
  // A date is dropped when a word for starting work follows within six characters and no
  // punctuation between, so that the day of hire doesn't compete with the day of leaving.
  const days = figures.filter(
    ({ unit, end }) =>
      unit === 'date' && !/^[^,。;!?\n]{0,6}(?:入职|上班|进公司)/.test(text.slice(end)),
  );
  const [year = 0, month = 0, day = 0] = days[0]?.date ?? [];
  // Date rolls impossible days over, 31 February into March, so a day that comes back unchanged
  // proves that the date exists. A date without a day becomes 0 and fails here too.
  const isDay = new Date(year, month - 1, day).getDate() === day;
  if (days.length !== 1 || !isDay) return undefined;
  const start = `${year}-${twoDigits(month)}-${twoDigits(day)}`;
  const found = handleCalcStatute(['--case-type', 'labor', '--start-date', start]);
  if ('error' in found) return undefined;
  const [endYear, endMonth, endDay] = `${found.expire_date}`.split('-').map(Number);
  const left = found.expired ? '已经过期' : `还剩 ${found.remaining_days} 天`;
  return `**仲裁时效到 ${endYear} 年 ${endMonth} 月 ${endDay} 日**（从离职之日起一年，${left}）`;
}

const GRANT_MONTHS: Readonly<Record<string, number>> = {
  一: 27,
  二: 25,
  三: 23,
  四: 21,
  五: 18,
  六: 16,
  七: 13,
  八: 11,
  九: 9,
  十: 7,
};

function injuryGrant(reading: Reading): string | undefined {
  const grade = /([一二三四五六七八九十]|10|\d)级/.exec(reading.text)?.[1];
  // The string is indexed by the grade, and 零 only fills place 0: 10 finds 十, hence 7 months, or
  // 56,000 at a wage of 8,000. Grade 0 has no entry in GRANT_MONTHS and ends as undefined.
  const name = grade && /\d/.test(grade) ? '零一二三四五六七八九十'[Number(grade)] : grade;
  const months = name && GRANT_MONTHS[name];
  if (!months) return undefined;
  const wage = wageIn(reading);
  const money = wage === undefined ? '' : `，即 ${yuan(wage * months)}`;
  return `**${name}级伤残的一次性伤残补助金：${months} 个月本人工资${money}**`;
}

/**
 * Neighbouring rules are kept apart by their patterns: probation lists words for dismissal in
 * `not`, while probation_dismissal asks for them. A new entry has to be checked against such
 * pairs.
 */
export const WORK_RULES: readonly Rule[] = [
  {
    id: 'work_injury_report',
    about: [/工伤/, /认定|申请|报/, HOW_LONG],
    text: '**工伤认定：公司应在事故发生之日起 30 日内申请；公司不申请的，职工或近亲属可以在 1 年内自己申请。**\n\n依据：《工伤保险条例》第 17 条',
  },
  {
    id: 'work_injury_grant',
    about: [/工伤|伤残/, HOW_MUCH],
    not: /认定|流程|材料|交通事故/,
    figure: injuryGrant,
    text: '**工伤待遇按伤残等级确定。** 一次性伤残补助金（本人月工资）：一级 27 个月、二级 25、三级 23、四级 21、五级 18、六级 16、七级 13、八级 11、九级 9、十级 7。停工留薪期照发工资；五至十级解除合同的，另有一次性医疗补助金和就业补助金，标准由各省规定。\n\n依据：《工伤保险条例》第 33、35 – 37 条',
  },
  {
    id: 'no_contract',
    about: [/(?:没|未|不)有?签(?:订)?.{0,6}合同|双倍工资|二倍工资/],
    not: /借|货|买卖|租房/,
    figure: doubleWage,
    text: '**用工超过一个月不满一年没有签书面劳动合同的，公司每月要付二倍工资**，从第二个月起算，最多 11 个月。满一年仍不签的，视为已订立无固定期限合同。仲裁时效一年。\n\n依据：《劳动合同法》第 14、82 条',
  },
  {
    id: 'arbitration_fee',
    about: [/劳动仲裁|劳动争议仲裁|仲裁/, /多少钱|收费|费用|交钱|免费|要钱|仲裁费|花钱/],
    not: /商事|贸仲|仲裁委员会的合同/,
    text: '**劳动争议仲裁不收费。** 仲裁委员会的经费由财政保障。不服裁决去法院起诉的，受理费每件 10 元。\n\n依据：《劳动争议调解仲裁法》第 53 条；《诉讼费用交纳办法》第 13 条',
  },
  {
    id: 'arbitration_award',
    about: [/仲裁|裁决书/, /不服|裁决/, HOW_LONG],
    not: /申请仲裁|仲裁时效|执行|商[事业]|贸仲|国际/,
    text: '**对劳动仲裁裁决不服的，自收到裁决书之日起 15 日内向法院起诉**；期满不起诉的，裁决书发生法律效力。小额的终局裁决，公司只能在 30 日内申请撤销。\n\n依据：《劳动争议调解仲裁法》第 47 – 50 条',
  },
  {
    id: 'arbitration_time',
    about: [
      /劳动|辞退|欠薪|工资|加班费|经济补偿|仲裁/,
      /仲裁|时效|追讨|追要|[年月]了?.{0,4}还能/,
      HOW_LONG,
    ],
    not: /诉讼时效.*借|执行|多久(?:出|能出|开庭|裁)|审理|商[事业]|贸仲|国际/,
    figure: lastDayToArbitrate,
    text: '**劳动仲裁的时效是一年**，从知道或应当知道权利被侵害之日起算。在职期间的欠薪不受一年限制，离职的，自离职之日起一年内提出。\n\n依据：《劳动争议调解仲裁法》第 27 条',
  },
  {
    id: 'arbitration_length',
    about: [/仲裁/, /多久(?:出|能出|开庭|裁)|审理/],
    text: '**劳动仲裁自受理之日起 45 日内裁决**，案情复杂的可以延长，最多再加 15 日。\n\n依据：《劳动争议调解仲裁法》第 43 条',
  },
  {
    id: 'probation',
    about: [/试用期/, new RegExp(`${HOW_LONG.source}|工资|薪|几折|打折|合法|[吗么]`)],
    not: /辞退|离职|辞职|解除|开除|补偿|被裁|赔/,
    text: '**试用期最长六个月**：合同期三个月以上不满一年的不超过一个月，一年以上不满三年的不超过二个月，三年以上和无固定期限的不超过六个月。同一公司只能约定一次，工资不低于约定工资的 80%。\n\n依据：《劳动合同法》第 19、20 条',
  },
  {
    id: 'probation_dismissal',
    about: [/试用期/, /辞退|解除|开除|不要我|炒|被裁/],
    not: /转正|过了试用期/,
    text: '**试用期内证明不符合录用条件的，可以辞退，没有经济补偿。** 公司要事先说明录用条件，并拿得出考核依据；拿不出的，属于违法解除，按工作年限付二倍补偿（不满六个月的，相当于一个月工资）。\n\n依据：《劳动合同法》第 21、39、47、87 条',
  },
  {
    id: 'notice_by_employee',
    about: [/辞职|离职|不干/, /提前/],
    text: '**辞职提前 30 日书面通知，试用期内提前 3 日**，不需要公司批准。公司有拖欠工资、不缴社保等过错的，可以随时解除。\n\n依据：《劳动合同法》第 37、38 条',
  },
  {
    id: 'paternity_leave',
    about: [/陪产假|护理假/],
    text: '**陪产假（护理假）由各省规定，多数为 15 天左右**，假期内工资照发。以当地《人口与计划生育条例》为准。',
  },
  {
    id: 'maternity_leave',
    about: [/产假/, new RegExp(`${HOW_LONG.source}|包括|工资|[吗么]`)],
    text: '**产假 98 天**，产前可以休 15 天；难产增加 15 天，多胞胎每多一个增加 15 天。各省另有奖励假，多数合计 158 天以上，以当地规定为准。\n\n依据：《女职工劳动保护特别规定》第 7 条',
  },
  {
    id: 'wedding_leave',
    about: [/婚假|丧假/, HOW_LONG],
    text: '**婚假、丧假国家规定为 1 – 3 天**，婚假一般是 3 天；许多省份延长了婚假，以当地规定为准。假期内工资照发。\n\n依据：劳动部《关于国营企业职工请婚丧假和路程假问题的通知》；《劳动法》第 51 条',
  },
  {
    id: 'sick_pay',
    about: [/病假/, HOW_MUCH],
    text: '**病假工资不低于当地最低工资的 80%。** 具体比例看劳动合同、公司制度和当地规定；医疗期按工作年限为 3 至 24 个月。\n\n依据：劳动部《关于贯彻执行〈劳动法〉若干问题的意见》第 59 条',
  },
  {
    id: 'non_compete',
    about: [/竞业/, HOW_MUCH],
    text: '**竞业限制最长二年，公司按月付补偿。** 没有约定补偿、但员工履行了的，可以要求按离职前十二个月平均工资的 30% 按月支付，不低于当地最低工资。只适用于高管、高级技术人员和其他负有保密义务的人。\n\n依据：《劳动合同法》第 23、24 条；最高人民法院劳动争议司法解释（一）第 36 条',
  },
  {
    id: 'overtime_rate',
    about: [new RegExp(`加班|(?:${HOLIDAY.source}|${REST_DAY.source}).{0,3}上班`), HOW_MUCH],
    not: /仲裁|个税/,
    figure: overtimePay,
    text: prepared('overtime_rate'),
  },
  {
    id: 'annual_leave',
    about: [/年假|年休假/, /天|多少|几|标准|怎么?算|规定|补|折|有没有|[吗么]|工作|工龄/],
    not: /春节|过年假/,
    figure: leaveDays,
    bare: '工作…年',
    text: prepared('annual_leave'),
  },
  {
    id: 'social_insurance',
    general: true,
    about: [/五险一金|社保|公积金/, /比例|缴纳多少|交多少|百分之几|费率|缴费/],
    not: /个税|补缴|断缴|不交|没交/,
    text: prepared('social_insurance'),
  },
  {
    id: 'resigned_for_cause',
    general: true,
    about: [
      /(?:拖欠|欠|不发|没发).{0,4}(?:工资|薪)|(?:没|不|未)[^,]{0,4}社保/,
      /辞职|离职|走人|不干/,
      /补偿|赔/,
    ],
    text: '**公司拖欠工资、不缴社保的，你以此为由辞职，公司仍要付经济补偿**：每工作满一年一个月工资。辞职通知里要写明这个理由，并保留证据；写「个人原因」就拿不到。\n\n依据：《劳动合同法》第 38、46、47 条',
  },
  {
    id: 'intern',
    general: true,
    about: [/实习/, /补偿|赔|辞退/],
    text: '**在校学生实习一般不建立劳动关系，没有经济补偿。** 已经毕业并正式入职的，即使叫「实习期」，也按劳动合同法计算。\n\n依据：劳动部《关于贯彻执行〈劳动法〉若干问题的意见》第 12 条',
  },
  {
    id: 'contract_end',
    general: true,
    about: [/到期|期满|不续|续签/, /补偿|赔/],
    not: /租|货|保险/,
    text: '**劳动合同到期，公司不续签，或者降低条件续签而你不同意的，公司要付经济补偿**：每工作满一年一个月工资（2008 年以前的年限不算）。公司维持或提高条件而你不续签的，没有补偿。\n\n依据：《劳动合同法》第 46 条第 5 项、第 97 条',
  },
  {
    id: 'dismissed_mother',
    general: true,
    about: [/怀孕|孕期|孕妇|产假|哺乳/, /辞退|解雇|开除|解除|裁/],
    text: '**孕期、产期、哺乳期内，公司不能以裁员、不胜任等理由辞退。** 违法辞退的，可以要求继续履行合同，或者按经济补偿标准的二倍（2N）赔偿；合同到期的，顺延到哺乳期满。有严重违纪等过错的除外。\n\n依据：《劳动合同法》第 42、45、48、87 条',
  },
  {
    id: 'labor_n1',
    general: true,
    about: [/n\+1|2n|经济补偿|补偿金|辞退|解雇|裁员|开除|代通知金/, /补偿|赔|n\+1|2n/, HOW_MUCH],
    not: /工伤|怀孕|孕|退休|兼职|实习|劳务|给公司赔|赔给?公司/,
    text: prepared('labor_n1'),
  },
];
