import { inputArgs } from '#bridge/calculators/args.ts';
import { assign, type Reading } from '../reading/reading.ts';
import type { Reply } from './matter.ts';

const KINDS: readonly [project: string, words: RegExp][] = [
  ['decoration', /装[修饰]/],
  ['installation', /安装/],
  ['rail', /轨道交通|地铁/],
  ['municipal', /市政|道路工程/],
  [
    'building',
    /建筑工程|住宅|办公楼|写字楼|厂房|商场|学校|宿舍|教学楼|别墅|房[屋子]|楼房|仓库|自建房/,
  ],
];
const kindIn = (text: string) => KINDS.find(([, words]) => words.test(text))?.[0];

const asked = (topic: string, example: string, ...missing: string[]): Reply => ({
  is: 'asked',
  topic,
  missing,
  example,
});

/** A price told by the user is another calculation. */
const HAS_PRICE = /每平|一平|单价|\/m2|元\/平/;

function estimate(reading: Reading): Reply | undefined {
  const { text, figures } = reading;
  if (!/造价|估算|概算|(?:盖|建|装修).{0,16}多少钱/.test(text) || HAS_PRICE.test(text))
    return undefined;
  const areas = figures.filter(({ unit }) => unit === 'area');
  const kind = kindIn(text);
  const missing = [
    areas.length !== 1 && '建筑面积',
    !kind && '工程类型（如住宅、厂房、装修）',
  ].filter((one) => one !== false);
  if (missing.length === 2) return undefined;
  if (missing.length > 0 || areas[0]!.vague)
    return asked(
      '造价估算',
      '1000 平方米住宅的造价估算',
      ...(missing.length > 0 ? missing : ['确切的建筑面积']),
    );
  return {
    is: 'calculated',
    name: 'calc_cost_estimate',
    args: inputArgs('calc_cost_estimate', { area: areas[0]!.value, project: kind! }),
    assumes: ['按参考单价和标准档估算，不是当地的造价信息。'],
  };
}

function fees(reading: Reading): Reply | undefined {
  if (!/取费/.test(reading.text)) return undefined;
  const { told, unclear } = assign(reading, {
    base: { words: /直接工程费|直接费|人材机费?|取费/ },
  });
  if (told.base === undefined) {
    return reading.figures.length > 0 || /多少/.test(reading.text)
      ? asked('取费', '直接费 100 万的取费', '直接费')
      : undefined;
  }
  if (unclear) return asked('取费', '直接费 100 万的取费', '确切的直接费');
  const kind = kindIn(reading.text);
  return {
    is: 'calculated',
    name: 'calc_cost_fee',
    args: inputArgs('calc_cost_fee', {
      ...(kind && kind !== 'rail' && { project_type: kind }),
      base_cost: told.base,
    }),
    assumes: ['费率为参考值，税率 9%；以当地定额和合同为准。'],
  };
}

function tax(reading: Reading): Reply | undefined {
  const { text, figures } = reading;
  if (!/(?:建安|工程|建筑|施工).{0,16}税金|税金.{0,8}(?:建安|工程)/.test(text)) return undefined;
  const { told, unclear } = assign(reading, {
    amount: { words: /税前(?:工程)?造价|不含税(?:合同额|造价|价|金额)?/ },
    contract: { words: /合同(?:额|价款?|金额)|含税(?:合同额|造价|价)|工程款/ },
  });
  const rate = figures.find(({ unit }) => unit === 'share')?.value;
  const method =
    /一般计税/.test(text) || rate === 0.09
      ? '0.09'
      : /简易/.test(text) || rate === 0.03
        ? '0.03'
        : undefined;
  const amount = told.amount ?? told.contract;
  if (amount === undefined && figures.length === 0 && !/多少/.test(text)) return undefined;
  const missing = [
    (amount === undefined || unclear) && '合同额',
    method === undefined && '计税方法（一般计税 9% 或简易计税 3%）',
  ].filter((one) => one !== false);
  if (missing.length > 0 || method === undefined)
    return asked('税金', '合同额 100 万，一般计税，建安税金多少', ...missing);
  return {
    is: 'calculated',
    name: 'calc_cost_tax',
    args: inputArgs('calc_cost_tax', { ...told, tax_rate: method }),
    assumes: ['工程所在地在市区，没有扣除分包款和进项税额。'],
  };
}

export const construction = (reading: Reading): Reply | undefined =>
  tax(reading) ?? fees(reading) ?? estimate(reading);
