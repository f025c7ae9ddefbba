import { PLACES } from '../../support/values/places.ts';

// What a firm does, where it is and how it's called, known by words in simplified characters.

const TRADES = [
  '跨境|电商|电子商务|外贸|贸易|商贸|进出口|批发|零售|代理记账|财税|法律|人力资源|劳务派遣|猎头|家政|保洁|保安',
  '餐饮|食品|饮料|奶茶|咖啡|茶叶|酒水|烘焙|火锅|烧烤|生鲜|水果|农业|农产品|种植|养殖|水产',
  '服装|成衣|鞋帽|箱包|纺织|面料|家具|家居|家电|日用品|化妆品|美妆|珠宝|玩具|文具|礼品|母婴|宠物',
  '五金|建材|钢材|机械|设备|模具|电子|元器件|半导体|芯片|电池|化工|塑胶|塑料|橡胶|印刷|包装|汽车|汽配|医疗器械|仪器',
  '物流|货运|运输|快递|仓储|供应链|建筑|工程|装修|装饰|设计|造价|监理|房地产|地产|物业|中介|租赁',
  '生物|智能|冷链|软件|互联网|网络|信息|技术|科技|人工智能|大数据|游戏|传媒|广告|文化|影视|直播|短视频|会展|公关|旅游|酒店|民宿',
  '教育|培训|医疗|医药|药品|美容|美发|健身|养老|金融|保险|投资|证券|基金|制造|加工|生产|能源|光伏|环保|咨询',
].join('|');

/** 跨境电商, 汽车零配件 */
const TRADE = new RegExp(`^(?:${TRADES}){1,3}(?:服务|开发|零?配件|产品|材料|销售|经营)?$`, 'u');
export const isTrade = (words: string): boolean => TRADE.test(words);

/** 哪个行业, 这类行业, 做过餐饮行业: all other words before 行业 are a trade. */
const NO_TRADE =
  /什么|啥|怎么|哪|的(?!士)|[这那某几一两边]个|[个些]$|^(?:[了过想]|不[是做了])|^(?:[这那各某何同几多][种类]|不同|[很许]多|所有|其他)$/;
export const isCalledTrade = (words: string): boolean => !NO_TRADE.test(words);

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
  /什么|啥|怎么|如何|多少|还是|^(?:否|不是)|(.)[不没]\1|[吗呢了啊]$|(?<=..)的(?:话|时候)?$|公司[和与及]/u;
export const isName = (words: string): boolean => !NO_NAME.test(words);

/** 我们是冷链物流 and 我在银行工作 name no firm: without 叫 or 名称 only these endings do. */
const ENDS_FIRM_NAME = new RegExp(
  `(?:(?:有限|责任|股份)公司|集团|科技|limited|ltd\\.?)$|^(?:${PLACES}).+事务所$`,
  'u',
);
/** Marks that no name has, pronouns and verbs. */
const NO_FIRM_NAME = /[^\p{L}\d&()·.\s-]|[我你您他她它把给让请去来到在]|什么|怎么|公司[和与及]/u;
const LONGEST_FIRM_NAME = 30;
/** 大型物流集团 describes a firm, and 一人有限公司 says of what kind it is. */
const DESCRIBES_FIRM = new RegExp(
  [
    TRADES,
    PLACES,
    '[总分子母老新大中小]|大型|中型|小型|小微|高新|上市|[一两二]人|夫妻|家族|个人|[外内合独]资|中外|国[有企]|民营|私营|跨国|国际',
    '有限|责任|股份|控股|实业|公司|企业|集团|会计师?|税务师?|律师|管理|审计|建设|事务所|一?[家间个]|的',
  ].join('|'),
  'gu',
);

/** Known by its ending, and by a word of its own. */
export const isFirmName = (words: string): boolean =>
  words.length <= LONGEST_FIRM_NAME &&
  ENDS_FIRM_NAME.test(words) &&
  !NO_FIRM_NAME.test(words) &&
  words.replace(DESCRIBES_FIRM, '').length > 1;
