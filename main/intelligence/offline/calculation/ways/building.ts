/*
 * Defines three building questions: taxes on a contract, fees on top of direct costs, and a rough
 * estimate by area. Each hands `way` its word patterns along with functions that look at what was
 * told and give what to ask for, which variants to count and which remarks to add.
 */
import { way } from './way.ts';

const COMMON = '工程|建筑|施工|项目|公司|一共|总共|共|合计';

export const costTax = way('calc_cost_tax', ['amount', 'contract', 'tax_rate'], {
  asks: /税金(?!额)|(?:工程|施工|建安).*计税/,
  bare: ['contract'],
  results: '增值税|税金|建安税金|工程税金|建筑税金',
  words: `${COMMON}|建安|签|签订|中标`,
  // Asks for a sum when neither is told, and which one counts when both are; exactly one leaves
  // nothing to ask.
  missing: ({ amount, contract }) => [
    (amount ?? contract) === undefined && '合同额',
    amount !== undefined && contract !== undefined && '按税前造价还是按合同额计算',
  ],
  // A told rate leaves no variants, since it already decides between 9% and 3%.
  cases: ({ tax_rate: rate }) =>
    rate === undefined
      ? [
          ['一般计税（9%）', { tax_rate: '0.09' }],
          ['简易计税（3%）', { tax_rate: '0.03' }],
        ]
      : [],
  remarks: () => ['工程所在地在市区，没有扣除分包款和进项税额。'],
});

export const costFee = way('calc_cost_fee', ['project_type', 'base_cost'], {
  asks: /取费|直接费|直接工程费|人材机/,
  alone: 'base_cost',
  results: '取费|取费后|取费以后|含税造价|总价|总造价|工程造价|造价',
  words: COMMON,
  missing: ({ base_cost: base }) => [base === undefined && '直接费'],
  remarks: () => ['费率为参考值，税率 9%；以当地定额和合同为准。'],
});

/**
 * The lookahead in 建(?![材议]) keeps 建材 and 建议 from passing for building.
 */
export const estimate = way('calc_cost_estimate', ['area', 'structure', 'project', 'quality'], {
  asks: /造价|估算|概算|(?:盖|建(?![材议])|装修|(?:框架|钢)结构|砖混).*(?:钱|费用|预算|成本)|多少钱.*(?:盖|建(?![材议])|装修)/,
  results: '造价|工程造价|总造价|单方造价|估算|概算|造价估算|估算造价|预算|预算大概|成本',
  words: `${COMMON}|盖|盖起来|盖好|建好|建安|建|建造|建设|建房|自建|自己|新建|做|栋|一栋|一座|一间|一套|套|间|两层|二层|三层|四层|五层|六层|2层|3层|4层|5层|6层|高层|小高层|多层|办公室|店面|门面|店铺|新房|毛坯房|毛坯|室内|房屋|我家|家里|投资|和|小区|商业|一所|农村|老家|村里|乡下`,
  missing: ({ area }) => [area === undefined && '建筑面积'],
  // Either a project or a structure is enough to avoid the four variants.
  cases: ({ project, structure }) =>
    (project ?? structure) === undefined
      ? [
          ['建筑工程', { project: 'building' }],
          ['装修工程', { project: 'decoration' }],
          ['安装工程', { project: 'installation' }],
          ['市政工程', { project: 'municipal' }],
        ]
      : [],
  remarks: ({ quality, structure }) => [
    `面积为各层合计；按参考单价${quality === undefined ? '和标准档' : ''}估算，${structure === undefined ? '' : '不分结构形式，'}不是当地的造价信息。`,
  ],
});
