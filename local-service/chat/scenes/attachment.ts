/*
 * Answers a question that arrives with recognised file contents. The quoted text is cut into one
 * block for each file; an invoice becomes a booking entry, and another file gets a line saying
 * whether it could be read. The scene has no kinds or words of its own and is chosen by the marker
 * sentence alone.
 */
import { amountAfter, cents, yuan } from '../facts.ts';
import { prose, type Scene } from '../scene.ts';

/**
 * `filesIn` counts on this marker being present: without it `indexOf` gives -1 and the slice would
 * start at the wrong place.
 */
const ATTACHED = '以下是系统自动识别的文件内容：';

/** The files that went with a question, as the program quotes them. */
const filesIn = (typed: string) =>
  typed
    .slice(typed.indexOf(ATTACHED) + ATTACHED.length)
    .split(/\n\n(?=【)/)
    .map((block) => {
      // A block without a 【name】 heading is called 附件 and has an empty note, so it counts as read.
      const [, name = '附件', note = ''] = /【(.+?)】(.*)/.exec(block) ?? [];
      return { name, failed: /失败|异常|待处理/.test(note), text: block };
    });

type AttachedFile = ReturnType<typeof filesIn>[number];

/**
 * Both words are required, so that a contract which merely mentions an invoice is not booked.
 */
const isInvoice = ({ text }: AttachedFile) => /发票/.test(text) && /价税合计/.test(text);

function bookInvoice({ name, text }: AttachedFile): string {
  const total = amountAfter(text, ['价税合计']) ?? 0;
  const special = /专用发票/.test(text);
  // On an ordinary invoice the printed tax is ignored: the whole total becomes expense and the tax
  // row disappears. A special invoice of 1,130 with 130 tax is debited as 1,000 and 130.
  const tax = special ? (amountAfter(text, ['税额']) ?? 0) : 0;
  const seller = /销售方[：:]\s*(?:名称[：:]\s*)?(.+)/.exec(text)?.[1];
  return prose`**「${name}」：价税合计 ${yuan(total)}，可以入账；${special ? `税额 ${yuan(tax)} 可以抵扣` : '普通发票，税额不能抵扣'}。**${seller ? `销售方是${seller}。` : ''}${text.includes('演示识别结果') ? '图片没有真的识别，上面是演示内容。' : ''}

| 借或贷 | 科目 | 金额 |
|:-:|---|---:|
| 借 | 管理费用（按用途选明细科目） | ${yuan(cents(total - tax))} |
${tax > 0 ? `| 借 | 应交税费—应交增值税（进项税额） | ${yuan(tax)} |\n` : ''}| 贷 | 银行存款 | ${yuan(total)} |`;
}

function other({ name, text, failed }: AttachedFile): string {
  if (failed)
    return `**「${name}」没有读出来。** 这里能读 PDF、Word、Excel（xlsx）、文本和图片；别的请另存为这几种，或者把要问的几行贴进问题里。`;
  return `**「${name}」已经读到，约 ${text.length} 字。** 本机的示例服务只会看合同、发票和品牌结算表，别的内容还不能核对；把要核对的数字直接写进问题里，我来计算。`;
}

/** Files that no other scene knows how to read. */
export const attachment: Scene = {
  kinds: [],
  words: '',
  fits: (typed) => typed.includes(ATTACHED),
  answer({ text, own = text }) {
    const files = filesIn(own);
    const invoices = files.filter(isInvoice);
    const checks = prose`**附进凭证之前再看三处**

1. 抬头和统一社会信用代码是公司的。
2. 在全国增值税发票查验平台能查到，状态不是作废或红冲。
3. 发票号码没有报销过。`;
    // Files keep their order, and the checks follow once at the end, however many invoices there
    // are.
    return [
      ...files.map((file) => (isInvoice(file) ? bookInvoice(file) : other(file))),
      ...(invoices.length > 0 ? [checks] : []),
    ].join('\n\n');
  },
  confidence: 0.72,
};
