import { calculator, code, items, share, yuan } from './define.ts';

/** Whoever fits out a house builds none. */
const project = {
  label: '工程类型',
  ranked: true,
  options: {
    decoration: '装修工程|装饰工程|装修|装饰',
    installation: '安装工程|安装',
    municipal: '市政工程|市政道路|市政|道路工程',
    rail: '轨道交通工程|轨道交通|地铁',
    building:
      '建筑工程|房建工程|住宅|住宅楼|办公楼|写字楼|厂房|商场|学校|教学楼|宿舍|宿舍楼|别墅|仓库|公寓|酒店|宾馆|幼儿园|医院|车间|自建房|房子|楼房|大楼|大厦|楼|小楼|平房|民房|农房|综合楼|食堂|图书馆|体育馆|展厅|超市|餐厅|饭店',
  },
} as const;

const projectType = code('工程类型', {
  building: '建筑工程',
  municipal: '市政工程',
  rail: '轨道交通工程',
  decoration: '装修工程',
  installation: '安装工程',
});

export const calc_cost_fee = calculator({
  title: '取费计算结果',
  inputs: {
    project_type: project,
    base_cost: { label: '直接费', words: '直接费|直接工程费|人材机费|人材机' },
  },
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
  inputs: {
    amount: { label: '税前造价', words: '税前造价|税前工程造价|不含税造价|不含税合同价|不含税' },
    contract: {
      label: '合同额（含税）',
      words:
        '合同|工程合同|工程合同价|工程合同额|合同价款|施工合同|合同额|合同价|合同金额|合同总价|含税合同价|含税合同额|含税造价|含税|工程款',
    },
    tax_rate: {
      label: '计税方法',
      words: '税率',
      unit: 'share',
      options: { '0.09': '一般计税|一般计税方法', '0.03': '简易计税|简易计税方法' },
    },
  },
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
  inputs: {
    area: { label: '建筑面积', words: '面积|总面积|建筑面积|总建筑面积', unit: 'area' },
    structure: {
      label: '结构形式',
      options: {
        frame: '框架结构|框架',
        shear_wall: '剪力墙结构|框架剪力墙|框剪结构|框剪|剪力墙',
        steel: '钢结构',
        masonry: '砖混结构|砖混',
      },
    },
    project,
    quality: {
      label: '建造标准',
      options: {
        economy: '经济型|经济档|经济',
        standard: '标准档|普通标准|标准|普通|中档',
        premium: '高档|豪华',
      },
    },
  },
  flags: { project_type: 'project', area: 'area', quality: 'quality' },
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
