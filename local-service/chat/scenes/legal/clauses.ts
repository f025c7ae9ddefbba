/*
 * Finds risky wording in a contract by testing each clause against a list of patterns, and pairs
 * every hit with a reason and a better wording. The contract is cut into clauses first, and each
 * danger then looks for the first clause that shows it. The result follows the order of the list,
 * so that order is also the ranking the reader sees. Daily penalties get their reason from the
 * rate in the clause itself.
 */
import { cents } from '#local-service/chat/facts.ts';
import { dailyRate } from './late-payment.ts';

/**
 * One kind of risky wording and the advice that goes with it.
 */
interface Danger {
  name: string;
  /**
   * Tested against one clause at a time. It must not carry the g flag, since test would then
   * remember its position between clauses and miss some.
   */
  found: RegExp;
  /**
   * Set where the clause should be changed before signing. Left out, the point counts as open to
   * negotiation.
   */
  high?: true;
  /**
   * A function where the reason depends on figures in the clause. It gets the whole clause, not
   * the shortened quotation.
   */
  why: string | ((clause: string) => string);
  better: string;
}

/** Ways of writing that lawyers strike out, with what they write instead. */
const DANGERS: Danger[] = [
  {
    name: '违约金',
    found: /(?:[每按][日天]|每(?:逾期|延迟)一[日天])[^。；\n]{0,24}(?:[百千]分之|[%‰])/,
    high: true,
    // dailyRate returns percent for a day, so 每日按 1% becomes 365% a year. The pattern above
    // accepts more ways of writing than dailyRate can read, hence the general reason when no rate
    // comes back.
    why: (clause) => {
      const rate = dailyRate(clause);
      return rate
        ? `每日 ${rate}%，一年就是 ${cents(rate * 365)}%，法院多半会调低`
        : '按日计算，比例过高时法院会调低';
    },
    better: '每日万分之五，累计不超过合同价款的 20%',
  },
  {
    name: '免责',
    found: /不承担(?:任何|一切|全部)?(?:法律)?(?:责任|赔偿)|概不负责|不负任何责任/,
    high: true,
    why: '免除故意、重大过失或者人身损害的责任，这部分无效（民法典第 506 条）',
    better: '责任以合同价款为限，故意、重大过失和人身损害除外',
  },
  {
    name: '争议解决',
    found: /仲裁[^。；\n]{0,24}(?:或者?|也可)[^。；\n]{0,20}(?:起诉|诉讼|法院)/,
    high: true,
    why: '同时约定仲裁和诉讼，仲裁约定无效',
    better: '二选一：写明一家仲裁委，或者写明一地的法院',
  },
  {
    name: '社会保险',
    found: /(?:放弃|不予?|无需)(?:参加|购买|缴纳)?(?:社会保险|社保)/,
    high: true,
    why: '放弃缴纳社会保险的约定无效，员工还可以据此解除合同并要求经济补偿',
    better: '删去；依法参加社会保险',
  },
  {
    name: '竞业限制',
    found: /竞业[^。；\n]{0,30}?(?:[三四五六七八九十]|[3-9]|10)\s*年/,
    high: true,
    why: '最长两年，超过的部分无效（劳动合同法第 24 条）',
    better: '不超过两年，并写明每月补偿',
  },
  {
    name: '无过错责任',
    found: /(?:无论|不论)是否[^。；\n]{0,12}(?:过错|原因)/,
    high: true,
    why: '不是你造成的损失也要你赔',
    better: '各自承担自己过错造成的部分，并以本合同价款为限',
  },
  {
    name: '业绩承诺',
    found: /(?:承诺|保证)[^。；\n]{0,20}(?:销售额|业绩|利润|成交)/,
    high: true,
    why: '结果还取决于对方的价格、库存和预算，达不到却要你赔',
    better: '写成目标，只影响奖金；因对方原因未达成的不追究',
  },
  {
    name: '扣款',
    found: /有权(?:扣除|不予?支付|暂停支付|拒付)[^。；\n]{0,16}(?:全部|任何|所有)/,
    high: true,
    why: '一次不达标就扣光，远远超过损失',
    better: '按不达标的天数或者项目扣，当月累计不超过 10%',
  },
  {
    name: '付款期限',
    found: /(?:[6-9]\d|1\d\d|[六七八九]十)\s*(?:日|天|个工作日)内(?:付款|支付|付清)/,
    why: '账期两个月以上，等于你替对方垫钱',
    better: '收到发票后 15 个工作日内付款；逾期 10 日以上可以暂停服务',
  },
  {
    name: '排他',
    found: /年内不得(?:服务|经营|从事|销售|与)/,
    why: '合同结束了还不能做同行的生意，收入却没有补偿',
    better: '只限合同期内，并写明具体的品牌名单',
  },
  {
    name: '解除不对等',
    found: /(?:无需|不)(?:支付|承担)任何(?:补偿|赔偿|违约金)/,
    why: '对方随时可以走，前期投入没有着落',
    better: '双方提前期一样长，并结清已完成的部分',
  },
  {
    name: '解除和变更',
    found: /(?:有权|可以?)(?:随时|单方)[^。；\n]{0,12}(?:解除|终止|变更|调整)/,
    why: '只给一方权利，对方随时可以走',
    better: '双方都可以解除，提前 30 日书面通知，并结清已完成的部分',
  },
  {
    name: '付款',
    found: /验收(?:合格|通过)后[^。；\n]{0,24}(?:付|支付)/,
    why: '没有验收期限的话，对方可以一直拖',
    better: '交付后 10 个工作日内书面提出异议，逾期视为验收合格',
  },
  {
    name: '续期',
    found: /自动(?:续期|续约|续签|顺延|延长|展期)/,
    why: '忘了通知就多绑一期',
    better: '到期前 30 日双方书面确认才续期',
  },
  {
    name: '解释权',
    found: /最终解释权/,
    why: '格式条款有争议时，按不利于提供方的意思解释，这句话没有用',
    better: '删去',
  },
  {
    name: '管辖',
    found: /[甲乙丙]方(?:所在地|住所地)[^。；\n]{0,6}法院/,
    why: '打官司要到约定的那一方所在地去',
    better: '由原告住所地人民法院管辖',
  },
];

/** Short enough for a table, and without what would end its cell. */
const quoted = (clause: string) =>
  `「${clause.length > 44 ? `${clause.slice(0, 44)}…` : clause}」`.replaceAll('|', ' ');

/** The clauses of a contract that carry a danger, worst first, each in its own words. */
export function dangersIn(contract: string) {
  // Commas do not end a clause, because a condition and its consequence often stand on either side
  // of one. The patterns likewise stop at 。, ； and line breaks, so a match stays within one
  // sentence.
  const clauses = contract.split(/[。；\n]+/).map((clause) => clause.trim());
  // Nothing is sorted here: the worst come first only because the entries marked high lead the
  // list. A new one has to be put among them.
  return DANGERS.flatMap(({ name, found, high, why, better }) => {
    // Each danger is reported once, with the first clause that shows it, however often it recurs.
    // One clause can still appear under several dangers.
    const clause = clauses.find((one) => found.test(one));
    if (!clause) return [];
    // The reason is worked out before the clause is shortened to 44 characters, so a rate near the
    // end of a long clause still counts.
    const reason = typeof why === 'string' ? why : why(clause);
    return [{ name, clause: quoted(clause), high: Boolean(high), why: reason, better }];
  });
}
