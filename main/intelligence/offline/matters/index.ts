import { placesOf, read, type Reading } from '../reading/reading.ts';
import { construction } from './construction.ts';
import { incomeTax, unnamedTax } from './income-tax.ts';
import { litigationFee } from './litigation-fee.ts';
import type { Matter, Reply } from './matter.ts';
import { COURT_RULES } from './rules/court.ts';
import { FILING_RULES } from './rules/filing.ts';
import { HONG_KONG_RULES } from './rules/hong-kong.ts';
import { answerOf, isAbout, type Rule } from './rules/rule.ts';
import { TAX_RULES } from './rules/tax.ts';
import { WORK_RULES } from './rules/work.ts';
import { severance } from './severance.ts';
import { statute } from './statute.ts';
import { surcharges } from './surcharges.ts';
import { vat } from './vat.ts';

const oneOf =
  (rules: readonly Rule[]): Matter =>
  (reading) => {
    for (const rule of rules) {
      const reply = isAbout(rule, reading) && answerOf(rule, reading);
      if (reply) return reply;
    }
    return undefined;
  };

const MAINLAND_RULES = [...FILING_RULES, ...TAX_RULES, ...WORK_RULES, ...COURT_RULES];

/** The first that is meant answers: rules for one matter, then what can be calculated, then the general rules. */
const MAINLAND: readonly Matter[] = [
  oneOf(MAINLAND_RULES.filter(({ general }) => !general)),
  surcharges,
  vat,
  severance,
  litigationFee,
  incomeTax,
  statute,
  construction,
  oneOf(MAINLAND_RULES.filter(({ general }) => general)),
  unnamedTax,
];

const inMainland: Matter = (reading) => {
  for (const matter of MAINLAND) {
    const reply = matter(reading);
    if (reply) return reply;
  }
  return undefined;
};
const inHongKong = oneOf(HONG_KONG_RULES);

/** These names exist on the mainland only. */
const MAINLAND_ONLY =
  /个税|个人所得税|vat|企业所得税|社保|五险一金|小规模|一般纳税人|经济补偿|劳动仲裁|劳动合同法|n\+1/;

const unknownHere = (name: string): Reply => ({
  is: 'rule',
  name: 'other_law',
  text: `**这个问题适用${name}的规定，本机没有这部分内容，不能回答。** 内地的规定不适用，请不要套用；请向在线专家或当地主管部门查询。`,
});

const both = (hongKong: Reply & { is: 'rule' }, mainland: Reply): Reply =>
  mainland.is === 'rule'
    ? { ...hongKong, text: `${hongKong.text}\n\n---\n\n**内地**\n\n${mainland.text}` }
    : {
        ...hongKong,
        text: `${hongKong.text}\n\n> 以上是香港的規定。內地的僱員或公司，請在問題裡寫明「內地」。`,
      };

const ONLY_MAINLAND = '以上是內地的規定，不適用於香港；香港的規定本機沒有。';

/** A question about another law than the mainland's. */
export const isForeignLaw = (question: string): boolean => {
  const places = placesOf(question);
  return places.length > 0 && !places.includes('mainland');
};

/** Longer texts are pasted, and hold figures of other matters. So do tables. */
const LONGEST = 200;
const TABLE = /(?:\n[^\n]*[|\t][^\n]*){2}/;
/** 帮我写一段给客户的话：应交增值税 3,860 元 wants a text, and nothing calculated. */
const WRITES =
  /^(?:请|帮我|麻烦你?|给我|替我)*(?:写|拟(?=[一写定个份封])|(?<=[请我你])拟|起草|润色|改写|翻译|校对)(?!.*(?:算|多少|几|什么|怎么|如何|[吗么]))/;

/** 年假 and /产假 ask for what there is to say; 按月申报 completes another question. */
const ONLY_NAMED = /^(?!按|.*(?:怎么|如何|多少|什么|几|吗))\p{Script=Han}{2,6}$/u;

/** What this machine knows of the matter that a question is about, by the law that it means. */
export function replyTo(question: string): Reply | undefined {
  if (question.length > LONGEST || TABLE.test(question)) return undefined;
  const reading: Reading = read(ONLY_NAMED.test(question) ? `${question}多少天` : question);
  const { places, placeName, traditional, text } = reading;
  if (WRITES.test(text)) return undefined;
  const here = inMainland(reading);
  if (places.includes('elsewhere')) return here && unknownHere(placeName ?? '当地');
  const hongKong = inHongKong(reading);
  const isHongKong = places.includes('hongkong');
  if (isHongKong && !places.includes('mainland')) return hongKong ?? (here && unknownHere('香港'));
  // Whoever compares two laws, or writes as in Hong Kong without saying where, gets both.
  const isOpen = isHongKong || (traditional && places.length === 0 && !MAINLAND_ONLY.test(text));
  if (!isOpen) return here;
  if (hongKong?.is === 'rule') return here ? both(hongKong, here) : hongKong;
  return here?.is === 'rule' ? { ...here, text: `${here.text}\n\n> ${ONLY_MAINLAND}` } : here;
}
