/*
 * Holds the wording by which three construction questions are recognised and read: fees on a
 * direct cost, tax on a contract, and an estimate by floor area. It is data without logic. The
 * strings are regular expression sources, and the keys under choices are the values that a
 * matching word stands for. The ways then tell which inputs suffice: the project type is optional
 * for fees, but the tax needs its method and the estimate a kind of work.
 */
import { ANY_PARTY } from '../everyday-words.ts';
import type { Questions } from '../question.ts';

/**
 * The alternatives are not grouped, so a pattern that continues after them must wrap them, as
 * decoration does with (?:…)?. Without the group, 装修 would attach to 仓库 alone.
 */
const BUILDING =
  '建筑工程|住宅楼?|办公楼|写字楼|厂房|商场|学校|宿舍楼?|教学楼|别墅|房屋|房子|楼房|仓库';

/**
 * In an estimate, building and project are separate inputs because one question may name both:
 * 办公楼装修 300 平米 fills building with 办公楼 and project with decoration, and the second way allows that
 * pair. For the tax, contract and amount are separate too, since one includes the tax and the
 * other does not; each needs tax_rate beside it.
 */
export const cost: Pick<Questions, 'calc_cost_fee' | 'calc_cost_tax' | 'calc_cost_estimate'> = {
  calc_cost_fee: {
    kind: 'cost',
    words: ['取费', '费率', '管理费', '利润率', '规费'],
    topic: '取费',
    reads: {
      examples: ['直接费 100 万的取费'],
      subject: '取费',
      says: {
        base_cost: { name: '直接费', label: '直接费|直接工程费|人材机费?', of: '取费' },
        project_type: {
          name: '工程类型',
          choices: {
            building: BUILDING,
            municipal: '市政工程?',
            decoration: `(?:${BUILDING})?装[修饰]工?程?`,
            installation: '安装工程?',
          },
        },
      },
      ways: [['base_cost', 'project_type?']],
      beside: `${ANY_PARTY}|工程|项目`,
    },
  },
  calc_cost_tax: {
    kind: 'cost',
    words: ['税金', '建安税金', 'VAT'],
    topic: '税金',
    reads: {
      examples: ['合同额 100 万，一般计税，建安税金多少'],
      subject: '(?:建安|工程|建筑)?税金',
      says: {
        contract: { name: '合同额', label: '合同(?:额|价款?|金额)|含税(?:合同额|造价|价)|工程款' },
        amount: { name: '税前造价', label: '税前(?:造价|工程造价)|不含税(?:合同额|造价|价|金额)?' },
        tax_rate: {
          name: '计税方法（一般计税 9% 或简易计税 3%）',
          choices: {
            '0.09': '一般计税(?:方法)?|9%',
            '0.03': '简易(?:计税|征收)(?:方法)?|3%',
          },
        },
      },
      ways: [
        ['contract', 'tax_rate'],
        ['amount', 'tax_rate'],
      ],
      beside: `${ANY_PARTY}|工程|项目|税率|适用|施工`,
    },
  },
  calc_cost_estimate: {
    kind: 'cost',
    words: ['估算', '单方造价', '每平米', '概算'],
    topic: '造价估算',
    reads: {
      examples: ['1000 平方米住宅的造价估算'],
      subject: '(?:工程)?造价(?:估算|概算)?|估算|概算',
      says: {
        area: { name: '建筑面积', label: '(?:建筑)?面积', counts: 'area' },
        building: { name: '工程类型（如住宅、厂房、装修）', choices: { building: BUILDING } },
        project: {
          name: '工程类型（如住宅、厂房、装修）',
          choices: {
            municipal: '市政(?:道路|管网|桥梁)?(?:工程)?|道路工程?',
            rail: '轨道交通(?:工程)?|地铁',
            decoration: '装[修饰](?:工程)?',
            installation: '安装工程?',
          },
        },
      },
      ways: [
        ['area', 'building'],
        ['area', 'project', 'building?'],
      ],
      beside: `${ANY_PARTY}|办公室|商铺|店铺|店面|餐厅|建|盖|新建|工程|项目|一栋|一个|一套`,
    },
  },
};
