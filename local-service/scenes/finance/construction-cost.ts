/*
 * Gives a rough building cost from the floor area and the kind of building named in the question.
 * The net cost is split into fixed shares, and 9% tax is added on top. Without an area it assumes
 * 12,000 square metres.
 */
import { amountBefore, yuan } from '../../chat/facts.ts';
import { prose, type Scene } from '../../chat/scene.ts';

/**
 * The shares must add up to 1; otherwise the correction in answer would push the whole difference
 * into the first row.
 */
const SHARES: [name: string, share: number, note: string][] = [
  ['分部分项工程费', 0.78, '土建、装饰、安装'],
  ['措施项目费', 0.11, '脚手架、模板、安全文明施工'],
  ['其他项目费', 0.06, '暂列金额、计日工、总承包服务费'],
  ['规费', 0.05, '社会保险费、住房公积金'],
];

export const constructionCost: Scene = {
  kinds: ['cost'],
  words: '造价 工程 平方米 平米 ㎡ 预算 清单 定额 取费 概算 建安 综合单价 竣工',
  answer({ text }) {
    const area = amountBefore(text, '平方米|平米|㎡|m2|平方') ?? 12_000;
    // The first match wins, so a warehouse with a fine finish is priced at 4,800, not 2,200.
    const unit = /精装|高档|酒店/.test(text) ? 4_800 : /厂房|仓库/.test(text) ? 2_200 : 3_400;
    const net = area * unit;
    const rows = SHARES.map(([name, share, note]) => ({
      name,
      note,
      sum: Math.round(net * share),
    }));
    // Puts the rounding difference in the first row, so the rows add up to the net cost. For a net
    // of 340,034 the rounded rows make 340,035, and the first drops from 265,227 to 265,226.
    rows[0]!.sum += net - rows.reduce((sum, row) => sum + row.sum, 0);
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
