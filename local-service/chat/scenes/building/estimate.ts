/*
 * Answers questions about building cost with a rough estimate worked out from the floor area in
 * the text. The answer takes one of three paths: fitting out an existing space goes to a price
 * range per grade, a new building without an area gets a request for the details, and anything
 * else is priced per square metre, split into cost shares and topped with 9% tax. Unit prices and
 * shares are before tax, while the headline total and the price per ㎡ include it.
 */
import { amountBefore, yuan } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';

/**
 * Fractions of the cost before tax. They must add up to 1, because any gap is silently booked on
 * the first row.
 */
const SHARES: [name: string, share: number, note: string][] = [
  ['分部分项工程费', 0.78, '土建、装饰、安装'],
  ['措施项目费', 0.11, '脚手架、模板、安全文明施工'],
  ['其他项目费', 0.06, '暂列金额、计日工、总承包服务费'],
  ['规费', 0.05, '社会保险费、住房公积金'],
];

/** 元/㎡ before tax, for the building itself. */
const priceFor = (text: string) =>
  /精装|高档|酒店/.test(text) ? 4_800 : /厂房|仓库|钢结构/.test(text) ? 2_200 : 3_400;

const MISSING = `把**建筑面积、结构形式和用途**发给我，比如“3000 平方米钢结构厂房”，我先给出总价和单方造价。

常见的单方造价（含税，不含土地和精装修）：

| 类型 | 元/㎡ |
|---|---:|
| 单层钢结构厂房、仓库 | 2,000—2,800 |
| 多层框架办公楼 | 3,200—4,200 |
| 高层住宅（毛坯） | 3,000—4,000 |

地下室、桩基和地区价格对结果影响最大。`;

const GRADES: [name: string, low: number, high: number][] = [
  ['简装', 600, 1_000],
  ['中档', 1_000, 1_800],
  ['精装', 1_800, 3_500],
];

/** What stands already is only fitted out. */
function fitOut(area = 100): string {
  // The headline repeats the limits of the 中档 row in GRADES, so change both together. For 100 ㎡ it
  // reads 100,000 to 180,000.
  const sum = (price: number) => yuan(area * price, 0);
  return `**${area.toLocaleString('en-US')} ㎡ 装修，中档大约 ${sum(1_000)} 到 ${sum(1_800)}。** 含硬装的人工和材料，不含家具家电。

| 档次 | 元/㎡ | 总价 |
|---|---:|---:|
${GRADES.map(([name, low, high]) => `| ${name} | ${low.toLocaleString('en-US')}—${high.toLocaleString('en-US')} | ${sum(low)}—${sum(high)} |`).join('\n')}

报价要按图纸列清单：拆改、水电、防水、木作、油漆、安装分开计价，水电按实际米数结算。合同里写明增项不超过 8%。`;
}

export const estimate: Scene = {
  kinds: ['cost'],
  words:
    '造价 平方米 平米 平方 ㎡ 预算 估算 概算 建安 取费 厂房 钢结构 单方 多少钱一平 一平多少钱 盖楼 装修',
  answer({ text }) {
    // 平 counts as a unit except in 平均, so that an average is not read as an area.
    const area = amountBefore(text, '平方米|平米|㎡|m2|平方|平(?!均)');
    // This test comes before the check for a missing area, since fitOut falls back to 100 ㎡. Words
    // for a new building keep a text that also mentions 装修 on the path below.
    if (/装修|精装修|翻新/.test(text) && !/厂房|新建|框架|住宅楼/.test(text)) return fitOut(area);
    if (area === undefined) return MISSING;
    const unit = priceFor(text);
    const net = area * unit;
    const rows = SHARES.map(([name, share, note]) => ({
      name,
      note,
      sum: Math.round(net * share),
    }));
    // Puts the rounding difference on the largest share so that the rows add up to net. At 33.33 ㎡
    // and 3,400 the rounded rows give 113,321 against 113,322, and the first row takes the missing
    // 1.
    rows[0]!.sum += net - rows.reduce((sum, row) => sum + row.sum, 0);
    // For 3,000 ㎡ of steel-framed factory, net is 6,600,000, tax 594,000 and the total 7,194,000,
    // or 2,398 per ㎡.
    const tax = Math.round(net * 0.09);
    return prose`建筑面积 ${area.toLocaleString('en-US')} ㎡，**估算造价 ${yuan(net + tax, 0)}**，含税单方 ${yuan(Math.round(unit * 1.09), 0)}/㎡。这是方案阶段的粗估，误差按 ±20% 考虑。

| 费用 | 内容 | 金额 |
|---|---|---:|
${rows.map(({ name, note, sum }) => `| ${name} | ${note} | ${yuan(sum, 0)} |`).join('\n')}
| 增值税 | 一般计税 9% | ${yuan(tax, 0)} |
| **合计** | | **${yuan(net + tax, 0)}** |

> 造价 = 面积 × 单价 × (1 + 9%) = ${area} × ${unit} × 1.09

**哪些因素最影响结果**

- 基础形式：桩基和基坑支护每平方米可以差 200 元以上
- 地下室占比：地下部分的单方造价通常是地上的 1.5 到 2 倍
- 钢筋和混凝土的市场价，定稿前换成当月信息价

**要得到可以报审的预算，还缺**

1. 施工图，或者至少有层高、结构形式和基础方案
2. 工程所在地和计价依据（哪一版定额、哪个月的信息价）
3. 甲供材料和专业分包的范围`;
  },
  sources: [
    {
      title: '建筑安装工程费用项目组成（建标〔2013〕44 号）',
      authority: '住房和城乡建设部、财政部',
      source_type: 'standard',
      reliability: 'high',
      confidence: 0.87,
      retrieval_method: 'hybrid',
    },
    {
      title: '同类项目单方指标（演示）',
      authority: '本单位指标库',
      source_type: 'custom',
      reliability: 'low',
      confidence: 0.64,
      retrieval_method: 'vector',
    },
  ],
  confidence: 0.66,
  team: {
    mode: 'fan_out',
    experts: [
      { id: 'index', label: '指标估算专家', ms: 900 },
      { id: 'quota', label: '定额专家', ms: 1600 },
      { id: 'market', label: '材料价格专家', ms: 1200 },
    ],
  },
};
