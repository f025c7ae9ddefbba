import { MAINLAND_PLACES } from '../../../support/values/places.ts';

/** Words that people put around a question for a figure. None of them changes what is calculated. */

const SURNAME =
  '[王李张刘陈杨赵黄周吴徐孙马朱胡郭何林高罗郑梁谢宋唐许邓冯韩曹曾彭萧蔡潘田董袁于余叶蒋杜苏魏程吕丁沈任姚卢傅钟姜崔谭廖范汪陆金石戴贾韦夏邱方侯邹熊孟秦白江阎薛尹段雷黎史龙陶贺顾毛郝龚邵万钱严覃武戚莫孔向汤]';

const SOMEBODY = `[老小阿]${SURNAME}|${SURNAME}(?:某某?|三|四|五|先生|女士|小姐|太太|总|生)`;
const RELATION = '朋友|当事人|亲戚|老公|老婆|丈夫|妻子|爱人|太太|先生';
const WORKER = '(?:财务|会计|高管|主管|经理|员工|职工|职员|雇员|工人|同事|下属){1,2}';

/**
 * One person in as many words as people use: 我本人, 我老公他, 我有个员工, 员工小李. Whose money it is may change the
 * result: other parties are known only to questions where it doesn't.
 */
export const PERSON = [
  `(?:[我你他她](?:的|有)?(?:一?[个名位])?)?(?:${RELATION}|${WORKER})(?:${SOMEBODY})?[他她]?`,
  `(?:${SOMEBODY})[他她]?`,
  '我?本人|人家|有人|[我你他她您](?:自己)?',
].join('|');

export const EMPLOYER =
  '(?:分|总|子|母|装修|建筑|物流|贸易|科技|物业|地产|保险|互联网)?公司|我司|单位|企业|工厂|厂里?|总部|部门|老板|hr|人事|雇主';

/** Several people, companies, and what passes between them. */
export const ANY_PARTY = [
  EMPLOYER,
  '(?:我|你|他|她)[们哋]|大家|家人|家里?|对方|分店|门店|网店|网上|店里?',
  '供应商|供货商|经销商|开发商|施工方|业主|房东|租客|甲方|乙方|债务人|借款人|客户|顾客|委托人',
  '一共|总共|合共|共|总的|合计|对|向|跟|与|同|付|支付|拿到?|领到?|得到|获得|收到?',
].join('|');

/** Where the mainland's rules hold. */
export const MAINLAND = `内地|大陆|国内|${MAINLAND_PLACES}`;

const POLITE = [
  '请问|请教|(?:请|麻烦|拜托|劳驾)[你您]?|[你您]?帮(?:我|忙|手)?|替我',
  '我?(?:想|谂住)?(?:问|咨询|了解|查)(?:一?下)?|我?想(?:问|知道|算)?|谂住|不知道?|谢谢|多谢|唔该|你好|您好',
];

const AROUND = [
  '本地|当地',
  '现在|目前|今年|本年度?|当年|最近|刚刚?|如果|假如|假设|要是|那么?|这样|这种情况|(?:这|那)(?:个|家|种|笔|次|样|里)?',
  '大概|大约|约|差不多|左右|到底|究竟|具体|最后|实际上?|按照?|根据|的话|情况下?|一?下|之后',
  '需要?|要|应该?|应当|得|该|会|能够?|可以?|就|都|也|先|把|被|给',
  '交纳?|缴纳?|给到?',
  '是|系|为|有|在|喺|的|嘅|了|咗|呢|啊|呀|哦|吧|啲|啦|说|一?(?:个|家|间|名|位)',
];

export const EVERYDAY_WORDS = [PERSON, MAINLAND, ...POLITE, ...AROUND].join('|');

/** What makes it a question for a figure. */
export const ASKS_FIGURE =
  '(?:多少|几多|几)(?:钱|元|块钱?)?|多大|(?:怎么?样?|如何|点样?)?(?:计算|估算|算)(?:一?下|一算)?|点样?计|计一?下';
