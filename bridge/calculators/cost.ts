import { calculator, code, items, share, yuan } from './define.ts';

const projectType = code('工程类型', {
  building: '建筑工程',
  municipal: '市政工程',
  rail: '轨道交通工程',
  decoration: '装修工程',
  installation: '安装工程',
});

export const calc_cost_fee = calculator({
  title: '取费计算结果',
  inputs: ['project_type', 'base_cost'],
  flags: { project_type: 'project_type', base_amount: 'base_cost', tax_rate: null, items: null },
  result: {
    base_amount: yuan('直接费'),
    project_type: projectType,
    fees: items('各项费用'),
    subtotal_before_tax: yuan('税前造价'),
    tax_rate: share('税率'),
    tax: yuan('应纳税额'),
    grand_total: yuan('总造价'),
  },
  answers: ['grand_total'],
});

export const calc_cost_tax = calculator({
  title: '工程税金计算结果',
  // `amount` is the one before tax, `contract` includes it.
  inputs: ['amount', 'contract', 'tax_rate'],
  flags: {
    amount: ({ amount, contract, tax_rate: rate }) =>
      contract ?? Number(amount) * (1 + Number(rate)),
    method: ({ tax_rate: rate }) => (Number(rate) === 0.09 ? 'general' : 'simple'),
    region: null,
  },
  result: {
    amount: yuan('含税金额'),
    method: '计税方法',
    region: '所在地',
    vat: yuan('增值税'),
    vat_rate: share('增值税税率'),
    surcharges: items('附加税费'),
    total_tax: yuan('税金合计'),
    after_tax_amount: yuan('不含税金额'),
  },
  answers: ['total_tax'],
});

export const calc_cost_estimate = calculator({
  title: '造价估算结果',
  inputs: ['area', 'structure', 'building', 'project'],
  flags: { project_type: 'project', area: 'area', quality: null },
  result: {
    project_type: projectType,
    area: '建筑面积（㎡）',
    quality: code('建造标准', { economy: '经济', standard: '标准', premium: '高档' }),
    ref_price: yuan('参考单价（元/㎡）'),
    quality_coeff: '标准系数',
    unit_cost: yuan('单方造价（元/㎡）'),
    total_cost: yuan('总造价'),
    composition: items('造价构成'),
  },
  answers: ['total_cost'],
  leavesOut: '离线时按建筑工程的参考单价估算，不分结构形式',
});
