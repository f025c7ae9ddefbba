import { fixed, percent, tools } from './tool.ts';

/** On the direct cost; ordinary values for a first estimate. */
const FEES: [name: string, rate: number][] = [
  ['措施费', 0.045],
  ['管理费', 0.08],
  ['规费', 0.062],
];
const PRICES: Record<string, number> = { frame: 3200, shear_wall: 3400, steel: 2400 };

const QUOTA = [
  ['1-15', '挖土方', 'm³', 12.4, 0, 21.6],
  ['5-22', '现浇 C30 混凝土 梁', 'm³', 78.5, 468, 9.2],
  ['5-31', '现浇 C30 混凝土 板', 'm³', 71.3, 465, 8.8],
  ['11-3', '水泥砂浆楼地面', 'm²', 14.6, 11.9, 0.8],
] as const;

export const buildingTools = tools({
  '/api/cost/calc/fee': ({ number }) => {
    const direct = number('base_cost');
    const fees = FEES.map(([name, rate]) => [name, fixed(direct * rate)] as const);
    const indirect = fees.reduce((sum, [, fee]) => sum + fee, 0);
    const profit = fixed((direct + indirect) * 0.05);
    const tax = fixed((direct + indirect + profit) * 0.09);
    return {
      direct_cost: direct,
      ...Object.fromEntries(fees),
      profit,
      tax_amount: tax,
      total_cost: fixed(direct + indirect + profit + tax),
    };
  },
  '/api/cost/calc/tax': ({ number, text }) => {
    const rate = Number(text('tax_rate', '0.09'));
    const tax = number('amount') * rate;
    return {
      tax_amount: fixed(tax),
      total_cost: fixed(number('amount') + tax),
      rate: percent(rate),
    };
  },
  '/api/cost/calc/estimate': ({ number, text }) => {
    const price = PRICES[text('structure', 'frame')] ?? 3200;
    return {
      total_cost: fixed(number('area') * price),
      单方造价: `${price} 元/㎡`,
      误差范围: '±20%',
      提示: '不含土地、精装修和室外工程',
    };
  },
  '/api/cost/calc/quota-lookup': ({ text }) => {
    const [code, word] = [text('quota_code'), text('keyword').replace(/\s/g, '')];
    const found = QUOTA.find(
      ([id, name]) => (code && id === code) || (word && name.replace(/\s/g, '').includes(word)),
    );
    if (!found) return { result: '演示定额库里没有这一项，可以试试「1-15」或者「混凝土」' };
    const [id, name, unit, labour, material, machine] = found;
    return {
      定额编号: id,
      名称: name,
      定额基价: `${fixed(labour + material + machine)} 元/${unit}`,
      人工费: labour,
      材料费: material,
      机械费: machine,
      说明: '演示定额，不是正式发布的数据',
    };
  },
});
