/** What an answer depends on, and how to go about it. */
export interface Approach {
  facts: string[];
  steps: string[];
}

/** Matters of trades that ask the lawyer or the accountant, but don't think as these do. */
const TOPICS: [words: RegExp, approach: Approach][] = [
  [
    /专利|商标|著作权|知识产权/,
    {
      facts: ['保护的是什么，有没有公开过', '申请人和申请日', '手里有没有检索结果或官方通知'],
      steps: ['写清要保护的内容和区别', '检索在先的申请和注册', '按比对结果定申请或答复的方案'],
    },
  ],
  [
    /运单|承运|货损|货物|物流|仓储|快递/,
    {
      facts: ['运单上的保价和责任条款', '货物的价值和损坏程度', '签收时有没有注明异常'],
      steps: ['拍照留证，请承运人书面确认', '按约定的期限书面索赔', '备齐运单、发票和损失清单'],
    },
  ],
  [
    /租约|租赁|租客|房东|物业|业主|购房/,
    {
      facts: ['租期、租金、押金和免租期', '维修和物业费由谁承担', '提前解约怎么约定'],
      steps: ['核对产权和出租权', '标出对自己不利的条款', '把改动写进补充协议'],
    },
  ],
  [
    /农业|种植|养殖|农户|合作社|亩/,
    {
      facts: ['种养的品种和面积', '土地所在的县市和权属证明', '有没有领过同类补贴'],
      steps: ['查当地农业农村局当年的通知', '按申报截止日备齐材料', '留意公示和验收的日期'],
    },
  ],
  [
    /GMP|GSP|药品|医疗器械|临床试验/i,
    {
      facts: ['产品类别和注册证状态', '每项缺陷的级别', '整改记录和证据'],
      steps: ['逐项对照条款', '给每项整改定责任人和完成日', '内审通过后再申请复查'],
    },
  ],
  [
    /招标|投标|标书|废标/,
    {
      facts: ['招标文件的否决条款', '资格和业绩要求', '最高限价和评分办法'],
      steps: ['列出全部实质性要求', '对照投标文件找缺漏', '封标前由另一个人复核'],
    },
  ],
];

export const approachTo = (question: string): Approach | undefined =>
  TOPICS.find(([words]) => words.test(question))?.[1];
