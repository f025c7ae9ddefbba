/*
 * Answers questions about mainland litigation fees, time limits and the limits on deposits,
 * penalties and loan interest. isAbout matches a rule by its patterns, and answerOf puts the
 * figure, if one comes out, above the fixed text. Two rules calculate through feeOf and inSteps,
 * the divorce rule by its own sum. A figure function that returns undefined is declining, not
 * failing: the text then stands alone.
 */
import type { Reading } from '../../reading/reading.ts';
import { yuan } from '../matter.ts';
import { amountIn, HOW_LONG, HOW_MUCH, inSteps, prepared, type Rule } from './rule.ts';

/**
 * The outer call fixes label and schedule at load; the inner one runs for a question. It declines
 * unless there is exactly one amount, not vague and without a named currency.
 */
const feeOf =
  (name: string, fee: (amount: number) => number) =>
  (reading: Reading): string | undefined => {
    const amount = amountIn(reading);
    return amount === undefined
      ? undefined
      : `**${name}：${yuan(fee(amount))}**（金额 ${amount} 元）`;
  };

/** 《诉讼费用交纳办法》第14条 */
const enforcementFee = (amount: number): number =>
  50 +
  inSteps(amount, [
    [10_000, 0],
    [500_000, 0.015],
    [5_000_000, 0.01],
    [10_000_000, 0.005],
    [Infinity, 0.001],
  ]);
/**
 * The base 30 covers the first 1,000, hence that step's rate of 0. For 200,000: 30 + 99,000 × 1% +
 * 100,000 × 0.5% = 1,520. The 5,000 cap is reached at 896,000.
 */
const preservationFee = (amount: number): number =>
  Math.min(
    5000,
    30 +
      inSteps(amount, [
        [1000, 0],
        [100_000, 0.01],
        [Infinity, 0.005],
      ]),
  );

/**
 * isAbout lets a figure in the question stand in for HOW_MUCH by comparing the object itself. This
 * pattern gets no such pass, so a fee word has to be there.
 */
const FEE = /诉讼费|受理费|起诉费|多少钱|费用|收费|要交多少|交多少/;

/**
 * The fee texts repeat the brackets used by the functions above, so a changed rate has to change
 * in both. The `general` entries have wide wording and use `not` to leave topics such as divorce
 * or enforcement to their own entries. `prepared` runs while this array is built, so an unknown
 * snippet id throws on import.
 */
export const COURT_RULES: readonly Rule[] = [
  {
    id: 'fee_enforcement',
    about: [/执行费|(?:申请|强制)执行/, /多少(?![天日])|费/],
    figure: feeOf('执行费', enforcementFee),
    text: '**申请执行费**：不超过 1 万元的 50 元；1 万至 50 万元的部分 1.5%，50 万至 500 万元 1%，500 万至 1,000 万元 0.5%，超过 1,000 万元 0.1%。不用预交，执行后由被执行人负担。\n\n依据：《诉讼费用交纳办法》第 14、20、38 条',
  },
  {
    id: 'fee_preservation',
    about: [/保全/, /多少(?![天日])|费/],
    figure: feeOf('财产保全申请费', preservationFee),
    text: '**财产保全申请费**：保全金额不超过 1,000 元的 30 元；1,000 至 10 万元的部分 1%，超过 10 万元的部分 0.5%，最多 5,000 元。担保或保险的费用另计。\n\n依据：《诉讼费用交纳办法》第 14 条',
  },
  {
    id: 'fee_admin',
    about: [/行政(?:诉讼|案件|官司)|告(?:政府|税务局|工商|市监|人社局|交警)|民告官/, FEE],
    text: '**行政案件的受理费：商标、专利、海关案件每件 100 元，其他每件 50 元。**\n\n依据：《诉讼费用交纳办法》第 13 条',
  },
  {
    id: 'fee_labour',
    about: [
      /劳动|工资|欠薪|经济补偿|辞退/,
      /诉讼费|受理费|起诉费|(?:起诉|打官司|上诉).{0,8}(?:多少钱|费用|交多少|收费)/,
    ],
    text: '**劳动争议案件的受理费每件 10 元。** 起诉前要先申请劳动仲裁，仲裁不收费。\n\n依据：《诉讼费用交纳办法》第 13 条；《劳动争议调解仲裁法》第 53 条',
  },
  {
    id: 'fee_divorce',
    about: [/离婚/, FEE],
    not: /律师费|抚养费|彩礼/,
    // feeOf won't do here, as it declines on more than one amount, while a divorce may list
    // several assets.
    figure: (reading) => {
      // A loan isn't divided, nor is a wage.
      if (/贷|债|欠|首付|月供|[月年]薪|工资|收入/.test(reading.text)) return undefined;
      // House and savings are divided together.
      const shares = reading.figures.filter(({ unit }) => unit === 'yuan');
      // One vague or foreign amount stops the whole sum, because a total without it would be too
      // low.
      if (shares.length === 0 || shares.some(({ vague, currency }) => vague || currency))
        return undefined;
      // A house of 300,000 and savings of 200,000 make 500,000; the 300,000 above the free 200,000
      // adds 1,500, giving 1,550 to 1,800.
      const property = shares.reduce((sum, { value }) => sum + value, 0);
      const more = Math.max(property - 200_000, 0) * 0.005;
      return `**受理费：${yuan(50 + more)} 至 ${yuan(300 + more)}**（分割财产 ${property} 元）`;
    },
    text: '**离婚案件的受理费每件 50 至 300 元。** 分割财产总额不超过 20 万元的不另收，超过的部分按 0.5%。到民政局协议离婚不收费。\n\n依据：《诉讼费用交纳办法》第 13 条',
  },
  {
    id: 'fee_ip',
    about: [/专利|商标|著作权|版权|知识产权/, /诉讼费|受理费|起诉费/],
    text: '**知识产权民事案件的受理费**：没有争议金额的每件 500 至 1,000 元；有争议金额的，按财产案件的标准。\n\n依据：《诉讼费用交纳办法》第 13 条',
  },
  {
    id: 'fee_honour',
    about: [/名誉|肖像|隐私|人格权|姓名权/, /诉讼费|受理费|起诉费/],
    text: '**侵害人格权案件的受理费每件 100 至 500 元。** 涉及损害赔偿的，5 万元以内不另收，5 万至 10 万元的部分 1%，超过 10 万元的部分 0.5%。\n\n依据：《诉讼费用交纳办法》第 13 条',
  },
  {
    id: 'fee_who',
    about: [
      /诉讼费|受理费|官司.{0,4}费/,
      /谁|哪方|由.{0,4}[付出交]|[付交]了|已经?[付交]|承担|负担|退/,
    ],
    text: '**诉讼费由原告预交，最后由败诉方负担**；部分胜诉的，法院按比例决定。调解的由双方协商。撤诉、调解和适用简易程序的减半，多交的退还。\n\n依据：《诉讼费用交纳办法》第 15、16、20、29、31、34 条',
  },
  {
    id: 'time_reconsideration',
    about: [/复议/, HOW_LONG],
    text: '**行政复议自知道行政行为之日起六十日内申请**（法律规定更长的除外）。行政机关没有告知复议权利和期限的，从知道之日起算，最长一年。对复议决定不服的，收到决定书之日起十五日内起诉。\n\n依据：《行政复议法》第 20 条；《行政诉讼法》第 45 条',
  },
  {
    id: 'time_admin',
    about: [/行政(?:诉讼|案件|官司|处罚)|告(?:政府|税务局|工商|市监|人社局|交警)|民告官/, HOW_LONG],
    text: '**行政诉讼的起诉期限是六个月**，从知道或应当知道行政行为之日起算；先经过复议的，收到复议决定书之日起十五日内。不动产案件最长二十年，其他最长五年。\n\n依据：《行政诉讼法》第 45、46 条',
  },
  {
    id: 'time_appeal',
    about: [/上诉/, HOW_LONG],
    not: /多久(?:判|开庭|出)|审理/,
    text: '**民事判决 15 日、裁定 10 日**，从送达之日起算。刑事判决 10 日、裁定 5 日。\n\n依据：《民事诉讼法》第 171 条；《刑事诉讼法》第 230 条',
  },
  {
    id: 'time_enforcement',
    about: [/执行/, /申请|强制|判决|不还|时效/, HOW_LONG],
    text: '**申请强制执行的期间是二年**，从法律文书规定的履行期限最后一日起算；中止、中断适用诉讼时效的规定。\n\n依据：《民事诉讼法》第 250 条',
  },
  {
    id: 'time_no_date',
    about: [
      /借条|欠条|借.{0,3}钱|借款/,
      /(?:没|未|不)有?(?:写|约定|说).{0,4}(?:时间|日期|期限|什么时候|还款)/,
    ],
    text: '**借条没写还款时间的，可以随时要求还款**，但要给对方合理的准备时间；三年的诉讼时效从宽限期届满或对方明确拒绝还款之日起算，最长不超过 20 年。\n\n依据：《民法典》第 188、675 条；最高人民法院诉讼时效规定第 4 条',
  },
  {
    id: 'trademark',
    about: [/商标/, /注册|申请/, HOW_LONG],
    text: '**商标注册一般要八到十二个月。** 商标局自收到申请文件之日起九个月内审查完毕，初步审定后公告，公告期内没有异议的核准注册；有驳回或异议的会更久。\n\n依据：《商标法》第 28、33 条。期限以国家知识产权局当期公布的为准。',
  },
  {
    id: 'deposit',
    about: [/定金/, /多少|最高|上限|最多|比例|合法|退/],
    text: '**定金不得超过主合同标的额的 20%**，超过的部分不产生定金的效力。付定金的一方违约，无权要求返还；收定金的一方违约，双倍返还。「订金」没有这种效力。\n\n依据：《民法典》第 586、587 条',
  },
  {
    id: 'penalty',
    about: [/违约金/, /最高|上限|多少|过高|太高|标准|封顶|合法/],
    not: /竞业|劳动|辞职|服务期|诉讼费|受理费|起诉费/,
    text: '**违约金没有固定上限，但超过实际损失 30% 的，一般会被认定为过高**，对方可以请求法院减少。\n\n依据：《民法典》第 585 条；最高人民法院合同编通则司法解释第 65 条',
  },
  {
    id: 'loan_interest',
    about: [
      /民间借贷|借钱|借款|借条|欠条|私人借|高利贷/,
      /利率|利息/,
      /多少|上限|最高|合法|违法|怎么|几|吗|规定|保护/,
    ],
    not: /诉讼费|税|房贷/,
    text: '**民间借贷的利率上限是合同成立时一年期 LPR 的 4 倍**，超过的部分法院不支持。LPR 每月 20 日公布。没有约定利息的，视为没有利息。\n\n依据：《民法典》第 680 条；最高人民法院民间借贷司法解释第 25 条',
  },
  {
    id: 'statute_limitations',
    general: true,
    about: [
      /诉讼时效|时效|(?:几|\d|两|多)年.{0,12}(?:起诉|要回|追|打官司|告)|(?:多久|多长时间)内?.{0,6}(?:起诉|打官司|告)|欠[款债钱].{0,10}过期/,
      HOW_LONG,
    ],
    not: /仲裁|刑事|追诉|执行|行政|海[运事商上]|提单/,
    text: prepared('statute_limitations'),
  },
  {
    id: 'litigation_fee_table',
    general: true,
    about: [/诉讼费|受理费|起诉费|立案费|打官司.{0,8}费/, HOW_MUCH],
    not: /离婚|劳动|行政/,
    text: prepared('litigation_fee_table'),
  },
];
