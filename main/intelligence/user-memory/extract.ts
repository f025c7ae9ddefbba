import type { ExtractedFact } from '#bridge/records/memory.ts';
import { ownCompany } from './company.ts';
import { ownTaxpayerType } from './taxpayer.ts';

/** What of a message is read; pasted documents speak of others. */
const READ_LENGTH = 5000;

const PHRASE = '[^\\s,，。.]';

const industry = [
  new RegExp(`我们?(?:是做|[是做])的?是?\\s*(${PHRASE}{2,10})(?:行业|领域|方向)`),
  new RegExp(`(?:属于|从事)\\s*(${PHRASE}{2,10})(?:行业|领域)`),
];
/** 我们在谈…, 我在2019年…, 我在一家公司…: not every 在 tells a place. */
const NO_PLACE = `(?!\\d|[想谈做写看等找跟与给把用办]|考虑|准备|处理|申请|${PHRASE}*(?:[了吗呢过被]|什么|怎么|一[家个所间]|公司[做当]))`;
const location = [
  new RegExp(`我们?(?:在|位于|坐落)\\s*${NO_PLACE}(${PHRASE}{2,15})`),
  /公司地址[是在为]\s*([^,，。.]{3,30})/,
];
const EMAIL = /[\w.%+-]{1,64}@[a-z0-9.-]{1,255}\.[a-z]{2,63}/i;
/** Not inside a longer number, such as that of an ID card or an account; the country code may stand before it. */
const MOBILE = /(?<=(?<!\d)(?:(?:00)?86)?)1[3-9]\d{9}(?!\d)/;
const FORMAT = /(?:默认|总是|一直)(?:用|导出|生成)\s*(excel|word|ppt|pdf)/i;
const EXTENSIONS: Readonly<Record<string, string>> = {
  excel: 'xlsx',
  word: 'docx',
  ppt: 'pptx',
  pdf: 'pdf',
};

/** The first group of the first pattern that fits. */
function firstOf(patterns: readonly RegExp[], text: string): string | undefined {
  for (const pattern of patterns) {
    const found = pattern.exec(text)?.[1]?.trim();
    if (found) return found;
  }
  return undefined;
}

/** 财务的邮箱 when the message says whose it is, else 常用邮箱. */
function ownerKey(text: string, words: string, thing: string): string {
  const owner = new RegExp(`(${PHRASE}{2,6}?)的?(?:${words})`).exec(text)?.[1];
  return owner ? `${owner.replace(/的$/, '')}的${thing}` : `常用${thing}`;
}

function theme(text: string): string[] {
  if (!/PPT|ppt|主题|模板|风格/.test(text)) return [];
  return [/深色|dark|暗色/.test(text) && 'dark', /浅色|light|白色/.test(text) && 'light'].filter(
    (found) => found !== false,
  );
}

/** What a message tells about the user, by fixed rules. */
export function extractFactsFromText(message: string, companyKnown = false): ExtractedFact[] {
  const text = message.slice(0, READ_LENGTH);
  const facts: ExtractedFact[] = [];
  const add = (
    category: ExtractedFact['category'],
    key: string,
    value: string | undefined,
    confidence: number,
  ): void => {
    if (value) facts.push({ category, key, value, confidence });
  };

  add('business', '公司名称', ownCompany(text, companyKnown), 0.8);
  add('business', '所属行业', firstOf(industry, text), 0.7);
  add('business', '纳税人类型', ownTaxpayerType(text), 0.9);
  add('contact', ownerKey(text, '邮箱|email|Email', '邮箱'), EMAIL.exec(text)?.[0], 0.85);
  const phoneWords = '手机|电话|号码|联系方式';
  add('contact', ownerKey(text, phoneWords, '电话'), MOBILE.exec(text)?.[0], 0.85);
  add('business', '所在地', firstOf(location, text), 0.7);
  for (const found of theme(text)) add('preference', '文档主题偏好', found, 0.8);
  const format = FORMAT.exec(text)?.[1]?.toLowerCase() ?? '';
  add('preference', '默认导出格式', EXTENSIONS[format], 0.85);
  return facts;
}
