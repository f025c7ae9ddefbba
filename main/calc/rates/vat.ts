/** 《增值税法》, in force since 2026-01-01. */
export const VAT_RATE = 0.13;
/** 征收率 */
export const VAT_LEVY_RATE = 0.03;
/** 小规模纳税人免征额度，不含税销售额；财政部 税务总局公告2023年第19号 */
export const VAT_EXEMPT_QUARTERLY = 300_000;
export const VAT_EXEMPT_MONTHLY = 100_000;
/** The 3% are reduced until 2027-12-31 by the same notice. */
export const VAT_REDUCED_LEVY = 0.01;
/** 小规模纳税人: sales of a year, 《增值税法》第9条 */
export const VAT_SMALL_UP_TO = 5_000_000;

/** 《城市维护建设税法》第4条, in force since 2021-09-01; "county" and "town" are its 县城、镇. */
export const SURCHARGE_CITY_RATES = { city: 0.07, county: 0.05, other: 0.01 };
export const URBAN_RATES = { city: 0.07, town: 0.05, other: 0.01 };
/** 《征收教育费附加的暂行规定》第3条, 3% since 2005-10-01 */
export const EDUCATION_RATE = 0.03;
/** 财综〔2010〕98号, issued 2010-11-07 */
export const LOCAL_EDUCATION_RATE = 0.02;

/**
 * What is taxed at which rate, in everyday words: 《增值税法》第10条, with the services as 财税〔2016〕36号 lists them.
 * Left out is whatever is often exempt or taxed by a simple method: books, vegetables, rents.
 */
export const VAT_RATE_OF_SALES: readonly [rate: number, words: string][] = [
  [
    0.13,
    '(?:销售)?货物|卖货|设备|机器|机床|家具|服装|衣服|鞋子?|电器|家电|电子产品|手机|电脑|钢材|建材|五金|日用品|化妆品|汽车配件|文具|玩具|酒水|加工费|修理修配|(?:设备|机器|汽车)(?:租赁|出租)',
  ],
  [
    0.09,
    '运输(?:服务|费)?|货运(?!代理)|运费|建筑(?:服务|工程)|工程施工|施工|装[修饰](?:工程|服务|公司)?|农产品|粮食|食用油',
  ],
  [
    0.06,
    '咨询(?:服务)?费?|顾问费|律师(?:服务)?费|律所|律师楼|律师事务所|法律服务费?|会计师?(?:事务所|行|楼)|审计(?:服务)?费?|代理记账|记账费|餐饮|餐厅|餐馆|饭店|饭馆|茶餐厅|火锅店|咖啡店|奶茶店|酒店|宾馆|民宿|住宿费?|广告费?|快递费?|设计费?|软件开发|技术服务费?|培训费?|美容院?|美发|理发店|会展|物业(?:管理|公司|服务|费)|仓储(?:服务|费)?|货运代理|货代|服务费|服务收入',
  ],
];
