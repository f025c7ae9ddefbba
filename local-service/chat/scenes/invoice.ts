import type { Scene } from './scene.ts';

/** A PDF's text has blanks between characters and figures. */
const spaced = (text: string): string => Array.from(text).join('\\s*');
const AMOUNT = String.raw`((?:[-¥￥]\s*)*\d[\d,.]*)`;

const FIELDS = {
  发票号: /发票号码?\s*[:：]\s*(\d+)/,
  日期: /开票日期\s*[:：]\s*(\d+\s*[年/-]\s*\d+\s*[月/-]\s*\d+\s*日?)/,
  卖方: /销售方(?:名称)?\s*[:：]\s*(\S+)/,
  金额: new RegExp(`金额(?:\\s*[:：]\\s*| +)${AMOUNT}`),
  税额: new RegExp(`税额(?:\\s*[:：]\\s*| +)${AMOUNT}`),
  类型: /((?:增值税)?(?:专用|普通)发票)/,
};
/** The line below an invoice's items. Where no tax is due, it has stars in its place. */
const TOTALS = new RegExp(`(?<!税\\s*)${spaced('合计')}\\s*${AMOUNT}\\s+(${AMOUNT}|\\*+)`);
const NAMES = /(?<![目务户行])名\s*称\s*[:：]\s*(\S+)/g;

/** The buyer stands first, unless the seller's heading does. */
function sellerIn(text: string): string {
  const names = Array.from(text.matchAll(NAMES), ([, name = '']) => name);
  const [buyer = -1, seller = -1] = ['购买方', '销售方'].map((who) =>
    text.search(new RegExp(spaced(who))),
  );
  if (names.length !== 2 || buyer < 0 || seller < 0) return '';
  return names[seller < buyer ? 0 : 1] ?? '';
}

/** For the invoice pipeline. It copies what stands behind the usual labels, and makes nothing up. */
export function invoiceFields(question: string): Scene | undefined {
  if (!question.startsWith('请从以下内容中提取发票信息')) return undefined;
  const [, amount, tax] = TOTALS.exec(question) ?? [];
  const totals: Record<string, string | undefined> = { 金额: amount, 税额: tax };
  const found = Object.entries(FIELDS).map(([name, label]): [string, string] => {
    const value = totals[name] ?? label.exec(question)?.[1] ?? '';
    const whole = value || (name === '卖方' ? sellerIn(question) : '');
    return [name, whole.replaceAll(/[\s¥￥]/g, '')];
  });
  if (found.every(([, value]) => !value)) return { text: '这份文件里没有找到发票信息。' };
  return { text: `\`\`\`json\n${JSON.stringify(Object.fromEntries(found), null, 2)}\n\`\`\`` };
}
