/*
 * Works out the mainland tax on a person's wages and year-end bonus from a question that was
 * already read into text and figures. incomeTax first turns away what isn't such a question, then
 * asks for what is missing, and only then calculates, so its early returns depend on their order.
 * A wage alone goes out as arguments for calc_iit; with a bonus on top the amounts are worked out
 * here, because two ways of taxing it are compared. Wage, insurance and deductions are held per
 * month in yuan. unnamedTax asks which income is meant when a tax question doesn't say.
 */
import { inputArgs } from '#bridge/calculators/args.ts';
import { valueOf } from '#bridge/rules/numerals.ts';
import { calcAnnualIIT, calcBonusTax } from '../../../calc/income-tax.ts';
import { cents } from '../../../calc/money.ts';
import { BASIC_DEDUCTION } from '../../../calc/rates/income-tax.ts';
import { assign, type Labels, type Reading } from '../reading/reading.ts';
import { ASKS_FIGURE, figures, yuan, type Reply } from './matter.ts';
import { monthlyWage, peopleIn, WAGE_LABELS } from './wages.ts';

const TAX = /个税|个人所得税|个所税|工资税|(?<!vat|增值|所得|印花|契|房产|关|消费)税/;
const OF_WAGES = /工资|薪|年终奖|年底奖|奖金|十三薪|人工|个税|个人所得税|个所税/;
/** Then the tax is another, or somebody else's. */
const OTHERWISE =
  /vat|企业所得税|公司所得税|发票|开票|(?:税|税款)由?(?:公司|单位|老板)(?:承担|付|出|交)|由公司|包税|外籍|外国人|非居民|两处|两家公司|(?:公司|企业|店|厂)的?(?:每?[年月])?(?:收入|营业额|利润|赚)|[店厂铺]每?月入|期权|股权|个体|经营所得|(?:夫妻|我[和跟与]|我们俩)(?!.*各)|(?:员工|人).{0,4}(?:总共|一共|合计)|退税|汇算|补税/;
const NET = /到手(?!前)|税后|实发|实得|净/;

/**
 * bonus and bonusTime share words and differ by unit: an amount or a time. employer and cost are
 * labelled but not read below, which keeps 公司给我交社保 3000 and 房贷 5000 out of the person's own
 * insurance, the deductions and the unexplained amounts.
 */
const LABELS = {
  ...WAGE_LABELS,
  bonus: {
    words:
      /年终奖金?|年终一次性奖金|全年一次性奖金|年底奖金?|年底双薪|十三薪|(?<!月|季度?|项目|半年|绩效)奖金/,
  },
  /** 年终奖三个月工资 */
  bonusTime: { unit: 'years', words: /年终奖金?|年底奖金?/ },
  insurance: { words: /[五三]险一金|社保|公积金|(?<!赡)养老|医保|专项扣除/, adds: true },
  deduction: { words: /专项附加扣除|附加扣除|专项附加/ },
  /** Each additional deduction by its own name. */
  deductions: {
    words: /赡养(?!费)(?:老人|父母)?|子女教育|婴幼儿(?:照护)?|继续教育|住房贷款利息/,
    adds: true,
  },
  // What is paid for these is no deduction: that is a fixed amount.
  cost: { words: /房贷|月供|房租|月租|租房|学费|保险费/, adds: true },
  employer: {
    words: /(?:公司|单位|企业|老板)[^,]{0,5}(?:社保|公积金|[五三]险一金)/,
    adds: true,
  },
} satisfies Labels<string>;

const EXAMPLE = '月薪 12000，社保公积金每月扣 1800，个税多少';

const asked = (missing: string, bare = '工资'): Reply => ({
  is: 'asked',
  topic: '个税',
  missing: [missing],
  example: EXAMPLE,
  bare,
});

/** 国发〔2023〕13号 and 个人所得税专项附加扣除暂行办法: yuan a month */
function additionalDeductions(
  { text, figures: all }: Reading,
  told = '',
): { amount: number; words: string }[] {
  const children = all.find(
    ({ unit, end }) => unit === 'count' && /^(?:孩子|小孩|子女|娃)/.test(text.slice(end)),
  );
  // Without a count one child is assumed; 两个孩子 gives 2 × 2,000 = 4,000 a month.
  const number = children?.value ?? 1;
  const known: [RegExp, number, string][] = [
    [
      /(?<!没有?)(?:孩子|小孩|(?<!独生)子女|娃|儿子|女儿)/,
      2000 * number,
      `子女 ${number} 个，每个每月 2,000 元，由你一人全额扣除`,
    ],
    [
      /独生.*(?:赡养|老人|父母|爸|妈)|(?:赡养|老人|父母).*独生/,
      3000,
      '独生子女赡养老人，每月 3,000 元',
    ],
    [/房贷|月供/, 1000, '首套住房贷款利息，每月 1,000 元'],
  ];
  // A deduction told with its own amount isn't added again: the words around 子女教育 2000 name the
  // child already, so the standard 2,000 stays out.
  return known.flatMap(([about, amount, words]) =>
    about.test(text) && !about.test(told) ? { amount, words } : [],
  );
}

/** 半年工资 6 万 is no month's wage; 干了半年，工资 6000 is one. */
const OF_SOME_MONTHS =
  /(?<![干做作班职满欠发付奖年]了?|奖金)(?:半年|季度?|(?:[2-9]|1[0-2]|[二两三四五六七八九十])个月)的?总?(?:工资|收入|薪)/;

/** 1 月工资, 十二月份 */
const NAMED_MONTH =
  /(?<![\d一二三四五六七八九十])(1[0-2]|[1-9]|十[一二]?|[一二三四五六七八九])月(?:份|的?(?:工资|个税)|[应要代预]?扣)/;

/** All additional deductions of a month together stay below it. */
const MOST_DEDUCTED = 10_000;

/** A year's amount says so, or is too much for a month. */
const aMonth = (amount: number, words = '', most: number): number =>
  /[一全每]年[^#]*#/.test(words) || (!/月/.test(words) && amount > most) ? amount / 12 : amount;

/** 年终奖三个月工资, 14 薪, 十三薪; a year's wage holds them already. */
function bonusMonths(text: string, told?: number, aroundWage = ''): number {
  // The time is in years: three months arrive as 0.25 and become 3 wages.
  if (told !== undefined) return told * 12;
  if (/年[薪收入]/.test(aroundWage)) return 0;
  const [, paid = ''] = /(1[3-9]|十[三四五六])薪/.exec(text) ?? [];
  // 15薪 is twelve wages and 15 - 12 = 3 more, paid as a bonus.
  return paid ? valueOf(paid)! - 12 : /双薪/.test(text) ? 1 : 0;
}

interface Monthly {
  wage: number;
  insurance: number;
  deduction: number;
}

/** On the months of a year so far, and on what is paid besides. */
function taxUpTo(months: number, { wage, insurance, deduction }: Monthly, besides = 0): number {
  // Zero for twelve months and negative before: for one month it takes back eleven twelfths of the
  // yearly basic deduction, so that only the months so far are deducted.
  const allowance = (BASIC_DEDUCTION / 12) * (months - 12);
  const income = cents(wage * months) + besides;
  const result = calcAnnualIIT(income, insurance * months, deduction * months, allowance);
  return 'error' in result ? 0 : Number(result.tax);
}

/** A month's own tax is what that of all months so far has risen by. */
function withheldIn(text: string, monthly: Monthly): string {
  const inMonth = (month: number): string =>
    yuan(cents(taxUpTo(month, monthly) - taxUpTo(month - 1, monthly)));
  // For 15,000 with 2,625 insurance, 7,375 a month is taxable. January costs 3% of it, 221.25.
  // Twelve months make 88,500 and a tax of 6,330, eleven make 5,592.50, so December costs 737.50.
  const [first, last] = [inMonth(1), inMonth(12)];
  const named = valueOf(NAMED_MONTH.exec(text)?.[1] ?? '');
  // Even of equal months one may be a cent off.
  const isEqual = first === last && (!named || inMonth(named) === first);
  const average = `平均每月约 ${yuan(taxUpTo(12, monthly) / 12)}`;
  if (isEqual) return `全年 12 个月工资相同，每月预扣 ${first}。`;
  const months = named ? `${named} 月扣 ${inMonth(named)}` : `1 月扣 ${first}，12 月扣 ${last}`;
  return `全年 12 个月工资相同，${average}；实际按累计数预扣，${months}。`;
}

/** The tax on wages and on a year's bonus. */
export function incomeTax(reading: Reading): Reply | undefined {
  const { text } = reading;
  if (!TAX.test(text) && !(OF_WAGES.test(text) && /到手多少|税后多少/.test(text))) return undefined;
  const isWage = OF_WAGES.test(text);
  if (!isWage && !/(?:每个?月|一个月|年收入|月收入|月入)|我.{0,4}年.{0,3}[挣赚]/.test(text))
    return undefined;
  // Without a figure and without asking for one, the question is left to the matters that come
  // later.
  if (!ASKS_FIGURE.test(text) && reading.figures.length === 0) return undefined;
  if (OTHERWISE.test(text)) return undefined;

  const found = assign(reading, LABELS);
  const { told, around, open } = found;
  const money = open.filter(({ unit }) => unit === 'yuan');
  if (found.unclear) return asked('确切的金额（人民币，一个人的）');
  const wage = OF_SOME_MONTHS.test(text) ? 'open' : monthlyWage(found);
  if (Object.keys(told).length === 0) {
    if (/奖金|年终奖|年底奖/.test(text) && money.length === 0)
      return asked('年终奖的金额', '年终奖');
    // 个税怎么交 and 个税税率 ask for the rules.
    return money.length > 0 || /(?:我|每个?月|工资|月薪).*多少/.test(text)
      ? asked('月薪或年薪')
      : undefined;
  }
  // Has to come before the next check: an unlabelled amount with no wage or bonus beside it is
  // taken for a wage of unknown period, while next to one it is asked about by its value.
  if (wage === 'open' || (money.length > 0 && wage === undefined && told.bonus === undefined))
    return asked('月薪或年薪');
  if (money.length > 0) return asked(`${money.map(({ value }) => value).join('、')} 元是什么`);
  // Only the words before the # count as a description of the wage, so 税后月薪 2 万 is asked for the
  // gross wage.
  if (wage !== undefined && NET.test((around.wage ?? '').split('#')[0]!))
    return asked('税前的月薪');
  if (wage === undefined && told.bonus === undefined) return asked('月薪或年薪');

  if (wage === undefined) {
    return {
      is: 'calculated',
      name: 'calc_iit',
      args: inputArgs('calc_iit', { bonus: told.bonus! }),
      assumes: ['年终奖单独计税，没有并入当年工资。'],
    };
  }

  // All that follows assumes twelve equal months, which doesn't hold for somebody who started
  // during the year.
  if (/月(?:份)?(?:才|刚)?入职|年中入职|只(?:做|干|上)了/.test(text))
    return asked('今年一共的工资收入，写成「年收入」');

  const extra = additionalDeductions(reading, around.deductions);
  // 按 5000 的基数交 doesn't tell what is paid.
  const paid = /基数/.test(around.insurance ?? '') ? 0 : (told.insurance ?? 0);
  // Insurance above half a month's wage is read as a year's unless its words say 月: 70,000 beside
  // a wage of 50,000 becomes 5,833.33 a month.
  const insurance = aMonth(paid, around.insurance, wage / 2);
  // A told total replaces both the separately named deductions and the standard ones; adding them
  // would count the same deduction twice.
  const deduction =
    told.deduction === undefined
      ? extra.reduce(
          (sum, { amount }) => sum + amount,
          aMonth(told.deductions ?? 0, around.deductions, MOST_DEDUCTED),
        )
      : aMonth(told.deduction, around.deduction, MOST_DEDUCTED);
  const entered = {
    yearly: Math.round(wage * 1200) / 100,
    ...(insurance > 0 && { insurance }),
    ...(deduction > 0 && { deduction }),
  };
  const monthly = { wage, insurance, deduction };
  const tax = taxUpTo(12, monthly);
  const people = peopleIn(reading);
  // A told amount goes before one counted in wages: 月薪2万15薪 makes 20,000 × 3 = 60,000.
  const bonus = told.bonus ?? wage * bonusMonths(text, told.bonusTime, around.wage);
  const assumes = [
    people > 1 && `这是每个人的税额；${people} 人合计，全年 ${yuan(tax * people)}。`,
    !isWage && '按工资薪金计算；做生意的收入另有税率。',
    tax > 0 && withheldIn(text, monthly),
    insurance === 0 && '没有扣除个人交的社保和公积金；写明每月扣多少，可以算得更准。',
    ...(told.deduction === undefined ? extra.map(({ words }) => `专项附加扣除：${words}。`) : []),
    bonus === 0 && /年终奖|年底奖/.test(text) && '年终奖没有计入；写明金额可以一起算。',
    /租房|房租/.test(text) && '租房的扣除因城市而异（每月 800 至 1,500 元），没有计入。',
  ].filter((one) => one !== false);

  if (bonus > 0) {
    const taxed = calcBonusTax(bonus);
    const onBonus = 'error' in taxed ? 0 : Number(taxed.tax);
    const apart = cents(tax + onBonus);
    const together = taxUpTo(12, monthly, bonus);
    // For 4,000 a month and a bonus of 30,000, separate taxing costs 0 + 900 and joint taxing 3%
    // of 18,000 = 540, so 并入 saves 360.
    const better = together < apart ? '并入' : '单独计税';
    const compared =
      together === apart
        ? '两种方式相同'
        : `${better}少缴 ${yuan(cents(Math.abs(together - apart)))}`;
    return figures(
      'calc_iit',
      '个人所得税计算结果',
      [
        `- **工资全年应纳税额**：${yuan(tax)}`,
        `- **年终奖应纳税额**：${yuan(onBonus)}（单独计税）`,
        `- **合计**：${yuan(apart)}`,
        '- **法律依据**：《个人所得税法》第3条、第6条；财税〔2018〕164号，优惠延续至2027-12-31',
      ],
      [
        ...assumes,
        ...(told.bonus === undefined ? [`年终奖按 ${yuan(bonus)} 计算。`] : []),
        `年终奖也可以并入工资计税，合计 ${yuan(together)}，${compared}。`,
      ],
    );
  }
  return { is: 'calculated', name: 'calc_iit', args: inputArgs('calc_iit', entered), assumes };
}

/** 赚了 50 万要交多少税: each kind of income has a tax of its own. */
export function unnamedTax({ text, figures: all }: Reading): Reply | undefined {
  const isAsked = /[交缴扣纳].{0,4}税|税.{0,3}多少/.test(text) && ASKS_FIGURE.test(text);
  const isIncome = /[赚挣入]|收到|拿到|进账|盈利/.test(text);
  const isNamed = /vat|[值得花产契关费船用个]税/.test(text);
  // Income whose tax is named stays with the other matters; without an amount in yuan there is
  // nothing to ask back about.
  if (!isAsked || !isIncome || isNamed || !all.some(({ unit }) => unit === 'yuan'))
    return undefined;
  return {
    is: 'asked',
    topic: '税额',
    missing: ['这是什么收入（工资、劳务费、个体户的利润，还是公司的利润）'],
    example: '个体户一年赚了 50 万，要交多少税',
  };
}
