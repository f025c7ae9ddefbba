/** What must not stand in an advertisement, why, and the article that forbids it. */
const AD_RULES = [
  {
    found:
      /全网最低价?|国家级|世界级|最高级|最佳|最好|最低价?|最强|最先进|最大(?!承重|载重|尺寸|直径|容量|功率|限度|程度)|第一(?!时间|次|步|批|天|季)|顶级|极致|唯一|独家|首选|史上最\S?|全网最\S?/g,
    why: '绝对化用语，也很难证明',
    law: '《广告法》第 9 条',
  },
  {
    found:
      /根治|治愈|治疗|治好|治(?:便秘|失眠|脱发|痘|脚气|咳|湿疹|鼻炎|痔疮)|疗效|消炎|杀菌率|抗癌|降血[压糖脂]/g,
    why: '普通商品不能说治病',
    law: '《广告法》第 17 条',
  },
  {
    found: /100%有效|百分百有效|永久|万能|无任何副作用|永不\S{1,3}/g,
    why: '保证效果，证明不了就是虚假宣传',
    law: '《广告法》第 28 条',
  },
];

/** The words of a text that must go, by the reason why. */
export const termsIn = (text: string) =>
  AD_RULES.flatMap(({ found, why, law }) => {
    const terms = [...new Set(text.match(found))];
    return terms.length > 0 ? [{ terms, why, law }] : [];
  });
