/*
 * Answers the building cost forms. Fees and the area estimate are delegated to the calculators
 * under `#main/calc`, called with command-line style arguments and unwrapped by `calculated`,
 * while tax and the quota lookup are worked out here. The quota lookup searches a small built-in
 * table.
 */
import { handleCalcCostEstimate } from '#main/calc/cost-estimate.ts';
import { handleCalcCostFee } from '#main/calc/cost-fee.ts';
import { calculated, fixed, percent, tools } from './tool.ts';

/**
 * Columns are code, name, unit, then labour, material and machine cost per unit. The lookup
 * unpacks rows by position, so the order matters.
 */
const QUOTA = [
  ['1-15', '挖土方', 'm³', 12.4, 0, 21.6],
  ['5-22', '现浇 C30 混凝土 梁', 'm³', 78.5, 468, 9.2],
  ['5-31', '现浇 C30 混凝土 板', 'm³', 71.3, 465, 8.8],
  ['11-3', '水泥砂浆楼地面', 'm²', 14.6, 11.9, 0.8],
] as const;

export const buildingTools = tools({
  // By the program's own prices and rates, as the chat reckons too.
  '/api/cost/calc/fee': ({ number }) => {
    const result = calculated(handleCalcCostFee(['--base_amount', `${number('base_cost')}`]));
    // The calculator's amounts are turned into numbers, and each fee becomes a key under its own
    // name. Without `fees` the spread adds nothing.
    return {
      direct_cost: Number(result.base_amount),
      ...Object.fromEntries(
        Object.values(result.fees ?? {}).map(({ name, amount }) => [name, Number(amount)]),
      ),
      tax_amount: Number(result.tax),
      total_cost: Number(result.grand_total),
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
  '/api/cost/calc/estimate': ({ number }) => {
    const result = calculated(handleCalcCostEstimate(['--area', `${number('area')}`]));
    return {
      total_cost: Number(result.total_cost),
      单方造价: `${result.unit_cost} 元/㎡`,
      误差范围: '±20%',
      提示: '按建筑工程的参考单价估算，不分结构形式；不含土地、精装修和室外工程',
    };
  },
  '/api/cost/calc/quota-lookup': ({ text }) => {
    const [code, word] = [text('quota_code'), text('keyword').replace(/\s/g, '')];
    // The first matching row wins, so 「混凝土」 finds 5-22 and not 5-31. Spaces are dropped on both
    // sides, and the check on `word` matters because `includes('')` would match the first row.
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
