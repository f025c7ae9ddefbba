/*
 * Holds notes on money that passes between a business and its owners or staff. The notes on
 * sole-trader income and on dividends calculate with the first amount in the question, while the
 * others are fixed text. Each note pairs its trigger words with an answer and the source it rests
 * on.
 */
import { cents, firstAmount, yuan } from '#local-service/chat/facts.ts';
import { note } from '../note.ts';

/** 经营所得 */
const BRACKETS: [upTo: number, rate: number, quick: number][] = [
  [30_000, 0.05, 0],
  [90_000, 0.1, 1_500],
  [300_000, 0.2, 10_500],
  [500_000, 0.3, 40_500],
  [Infinity, 0.35, 65_500],
];

/**
 * Without an amount a profit of 200,000 is assumed: 140,000 is taxable, 28,000 less 10,500 is
 * 17,500, and after halving 8,750 remains.
 */
function onBusiness(text: string): string {
  const profit = firstAmount(text) ?? 200_000;
  // A loss, or a profit below the 60,000 allowance, ends at zero instead of going negative.
  const taxable = Math.max(0, profit - 60_000);
  // The brackets must stay in ascending order. Upper bounds are inclusive, and `Infinity` at the
  // end guarantees a match.
  const [, rate, quick] = BRACKETS.find(([upTo]) => taxable <= upTo)!;
  // The quick deduction keeps the tax continuous between brackets: at 90,000 both 10% less 1,500
  // and 20% less 10,500 give 7,500. Above two million the relief shrinks in proportion, so at
  // 4,000,000 a quarter of the full tax is spared.
  const full = cents(taxable * rate - quick);
  // Halved for the part up to two million.
  const spared = cents(full * 0.5 * Math.min(1, 2_000_000 / Math.max(1, taxable)));
  return `**利润 ${yuan(profit)}，全年个税 ${yuan(cents(full - spared))}。**

| 步骤 | 计算 | 金额 |
|---|---|---:|
| 应纳税所得额 | ${yuan(profit)} − 60,000（没有工资收入的） | ${yuan(taxable)} |
| 应纳税额 | × ${cents(rate * 100)}% − ${quick.toLocaleString('en-US')} | ${yuan(full)} |
| 减半 | 所得额 200 万元以内的部分 | −${yuan(spared)} |`;
}

/**
 * A missing or zero amount gives the bare rule; 100,000 gives 20,000 tax and 80,000 in hand.
 */
const dividend = (sum?: number) =>
  sum
    ? `**分红 ${yuan(sum)}，自然人股东缴 20% 个税 ${yuan(cents(sum * 0.2))}，到手 ${yuan(cents(sum * 0.8))}。**`
    : '**自然人股东按分红的 20% 缴个税，由公司代扣。**';

/** Money between a company and the people behind it. */
export const ownerNotes = [
  note(
    ['finance'],
    '个体户 个体工商户 经营所得 个人独资',
    ({ text }) => `${onBusiness(text)}

按季预缴，次年 3 月 31 日前汇算。减半执行到 2027 年底。增值税另算：季度销售额 30 万元以内、开普通发票的免征。核定征收的按核定的应税所得率计算。`,
    [
      '关于进一步支持小微企业和个体工商户发展有关税费政策的公告（2023 年第 12 号）',
      '财政部、税务总局',
    ],
  ),
  note(
    ['finance'],
    '分红 股息 利润分配 分利润',
    ({ text }) => `${dividend(firstAmount(text))}

先后次序：缴完企业所得税，弥补以前年度亏损，提 10% 法定公积金，股东会作出决议，再分。

股东是境内公司的，分红免企业所得税。次月 15 日前申报代扣的个税。`,
    ['中华人民共和国个人所得税法 第三条', '全国人民代表大会常务委员会'],
  ),
  note(
    ['finance'],
    '公转私 转给老板 个人卡 转到个人 转给个人',
    `**可以转，但要有真实的名目；没有名目的，会被当成分红补 20% 个税。** 一笔超过 5 万元的，银行会要付款依据。

| 名目 | 要留什么 |
|---|---|
| 工资、奖金 | 工资表，已经申报个税 |
| 报销 | 发票和报销单 |
| 分红 | 股东会决议，代扣 20% 个税 |
| 还股东借款 | 当初的借款合同和进账回单 |
| 备用金 | 借支单，用完凭票冲销，年底前结清 |`,
    ['人民币银行结算账户管理办法 第四十条', '中国人民银行'],
  ),
  note(
    ['finance', 'hr'],
    '出差补贴 差旅补贴 差旅津贴 误餐补助 餐补',
    `**按出差天数发、标准合理的差旅津贴，不缴个税；每月固定发、不看出不出差的，并入工资。**

- 公司先定一份差旅制度，写明每天的标准，可以参照当地机关的标准。
- 附上出差审批单，写明地点和天数；津贴本身不需要发票。
- 已经凭票报销了餐费的，不能再发餐补。`,
    ['征收个人所得税若干问题的规定（国税发〔1994〕89 号）', '税务总局'],
  ),
  note(
    ['finance', 'hr'],
    '退休返聘 返聘 退休人员',
    `**已经领养老金的人，不用也不能再交养老和医疗保险；签劳务或聘用协议，不签劳动合同。**

- 工伤保险：不少地方允许单独参保，没有开放的，买一份雇主责任险。
- 个税：签一年以上协议、待遇和在职员工相同的，按工资薪金申报；偶尔来做事的，按劳务报酬。
- 到了退休年龄却没有领养老金的，各地处理不同，先问当地社保局。`,
    ['关于离退休人员再任职界定问题的批复（国税函〔2006〕526 号）', '税务总局'],
  ),
];
