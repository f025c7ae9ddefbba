import { PLACES } from '../../support/values/places.ts';

// What a firm does, where it is and how it's called, known by words in simplified characters.

const DISTRICT = '(?![了有个开的])\\p{Script=Han}';
/** 深圳市南山区科技路 */
const PLACE = new RegExp(
  `^(?:${PLACES}){1,3}(?:(?:${DISTRICT}){1,5}(?:区|县|镇|街道?|路|大道)){0,3}$`,
  'u',
);
export const isPlace = (words: string): boolean => PLACE.test(words);

const IN_PLACE = new RegExp(`^(?:${PLACES})`, 'u');
export const isAddress = (words: string): boolean => IN_PLACE.test(words);

/** 叫什么, 好不好, 是去年改的: asked or told about the name, and two names are none. */
const NO_NAME =
  /什么|啥|怎么|如何|还是|^(?:否|不是)|(.)[不没]\1|[吗呢了啊]$|(?<=..)的(?:话|时候)?$|公司[和与及]/u;
export const isName = (words: string): boolean => !NO_NAME.test(words);

/** What kind of firm it is, or whose side it's on, but neither its name nor its trade: 一人有限公司, 乙方公司. */
const KIND =
  '一?[家间个]|[大中小]型|小微|高新|上市|初创|创业|连锁|[一两二]人|夫妻|家族|个人|[外内合独]资|中外|国[有企]|民营|私营|跨国|国际|有限|责任|股份|控股|实业|[甲乙丙对]方|[原被]告';

/** 哪个行业, 这个行业, 做过餐饮行业, 一笔业务 */
const NO_TRADE = new RegExp(
  `什么|啥|怎么|的|^(?:[哪这那各某同几多很不没了过着好完一两想]|${KIND}|${PLACES})`,
  'u',
);
export const isTrade = (words: string): boolean => !NO_TRADE.test(words);

/** 我们是被告 and 我在银行工作 name no firm: without 叫 or 名称 only these endings do. */
const FIRM_NAME = new RegExp(
  `^(?:${PLACES})?(?!${KIND})[^的]{2,}(?:(?:有限|责任|股份)公司|集团|科技|limited|ltd)$|` +
    `^(?:${PLACES})(?!律师|会计|税务)[^的]{2,}事务所$`,
  'u',
);
export const isFirmName = (words: string): boolean => isName(words) && FIRM_NAME.test(words);
