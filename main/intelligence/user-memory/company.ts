/**
 * The user's own company, where a message states it. Messages are full of other companies and of 我们公司想…, so a name
 * has to look like one, and the sentence like a statement about the user.
 */

const NAME = `[^\\s,，。.;；:：!！?？"'“”「」【】]`;
const QUOTED = `["'“「【](${NAME}{2,20})["'”」】]`;
/** A statement is a clause of its own and no question. */
const START = '(?<=^|[\\s,，。.;；:：!！?？])';
const END = '(?=$|[\\s,，。.;；!！])';
const OWN = '我们?的?(?:公司|单位|企业)';
/** Endings that only names have. A bare 公司 or 企业 also ends 乙方公司 and 个人独资企业. */
const KIND =
  '(?:(?:有限|责任|股份)公司|集团|事务所|工作室|银行|医院|学校|大学|(?:科技|贸易|商贸|实业|传媒|网络|软件|电子|建设|咨询|物流|食品|医药|控股)(?:公司)?)';

/** 我们公司是小规模纳税人, 我在上海公司: made of these words alone it describes, and names nothing. */
const DESCRIPTION = new RegExp(
  [
    '上市|一人|个人|外商|[国外内合独]资|国[有企]|民营|私[营人立]|公立|初创|创业|小规模|一般|纳税人|[中小大微]型|中小|高新',
    '技术|科技|贸易|外贸|商贸|电商|互联网|物流|运输|快递|建筑|建设|工程|装修|设计|造价|机械|化工|汽车|服装|制造|生产',
    '咨询|管理|投资|保险|金融|房?地产|软件|网络|电子|服务|传媒|文化|广告|教育|培训|餐饮|食品|医药|美容|实业|中介',
    '人力资源|劳务|派遣|外包|财税|代理记账|会计师?|税务师?|律师|事务所|工作室|银行|医院|学校|大学',
    '北京|上海|天津|重庆|广州|深圳|杭州|南京|苏州|成都|武汉|西安|香港|澳门|广东|浙江|江苏|本地|外地|国际',
    '公司|企业|集团|单位|工厂|有限|责任|股份|控股|[总分子母老新大小]',
  ].join('|'),
  'g',
);

/** Beginnings and parts of sentences that are no names. */
const SENTENCE =
  /^(?:否|人|想|要|去|被|给|把|没|不|做|找|跟|还|也|在|让|是|有[个人没]|从事|准备|需要|正在|[今昨明]天|去年|今年|上[个周]|下[个周]|[这那哪您你他她它我]|员工|客户|大家|停)|了|吗|呢|什么|怎么|一[家个所间]|(?<!某)某(?!某)|[上前]家|[对甲乙丙买卖]方|(?<!美)的/;

/** Without a verb, 我公司收购… and 我公司与… look like names too. */
const RELATION = /^叫|[与和跟向对诉欠将拟由因]|收购|投资|委托|合作|供应商|客户|股东|代理|签/;

const isName = (text: string): boolean =>
  !SENTENCE.test(text) && text.replace(DESCRIPTION, '') !== '';

const NAMED = '(?:的?(?:名[称字]?|全称)(?:是|叫|为|[:：])|(?:现在|已经?)?[改更]名(?:为|叫|成)了?)';

/** Sentences that can only be giving the name: 我们公司叫「某某」, 我公司名称是某某有限公司, 我们公司更名为某某集团. */
const UNMISTAKABLE = [
  new RegExp(`${START}${OWN}(?:叫做?|${NAMED})\\s*${QUOTED}${END}`),
  new RegExp(`${START}${OWN}${NAMED}\\s*(${NAME}{1,18}${KIND})${END}`),
];

const LIKELY: readonly { pattern: RegExp; unless?: RegExp }[] = [
  { pattern: new RegExp(`${OWN}是?\\s*${QUOTED}`) },
  { pattern: new RegExp(`${OWN}(?:是|叫做?)\\s*(${NAME}{1,18}${KIND})${END}`) },
  { pattern: new RegExp(`${OWN}\\s*(${NAME}{1,18}(?:有限公司|集团))${END}`), unless: RELATION },
  // 我在某某集团工作
  { pattern: new RegExp(`我在(${NAME}{1,18}${KIND})(?:工作|上班|任职|担任)`) },
  // 我是某某集团的会计, but not its lawyer or supplier
  {
    pattern: new RegExp(
      `我们?是(${NAME}{1,18}${KIND})的(?:员工|老板|法人|会计|财务|出纳|法务|人事|行政|职工|经理|总经理|负责人|创始人|股东)`,
    ),
  },
];

/** A name that is `known` already is replaced only by an unmistakable statement. */
export function ownCompany(message: string, known = false): string | undefined {
  const statements: typeof LIKELY = [
    ...UNMISTAKABLE.map((pattern) => ({ pattern })),
    ...(known ? [] : LIKELY),
  ];
  for (const { pattern, unless } of statements) {
    const name = pattern.exec(message)?.[1];
    if (name && isName(name) && !unless?.test(name)) return name;
  }
  return undefined;
}
