import type { Scene } from './scene.ts';

const FIELDS = {
  发票号: /发票号码?\s*[:：]\s*(\d+)/,
  // A PDF's text has blanks between figures and characters.
  日期: /开票日期\s*[:：]\s*(\d+\s*[年/-]\s*\d+\s*[月/-]\s*\d+\s*日?)/,
  卖方: /销售方(?:名称)?\s*[:：]\s*(\S+)/,
  金额: /金额(?:\s*[:：]\s*| +)[¥￥]?(-?\d[\d,.]*)/,
  税额: /税额(?:\s*[:：]\s*| +)[¥￥]?(-?\d[\d,.]*)/,
  类型: /((?:增值税)?(?:专用|普通)发票)/,
};

/** For the invoice pipeline. It copies what stands behind the usual labels, and makes nothing up. */
export function invoiceFields(question: string): Scene | undefined {
  if (!question.startsWith('请从以下内容中提取发票信息')) return undefined;
  const found = Object.entries(FIELDS).map(([name, label]) => [
    name,
    (label.exec(question)?.[1] ?? '').replaceAll(/\s/g, ''),
  ]);
  if (found.every(([, value]) => !value)) return { text: '这份文件里没有找到发票信息。' };
  return { text: `\`\`\`json\n${JSON.stringify(Object.fromEntries(found), null, 2)}\n\`\`\`` };
}
