/*
 * Holds the wording for litigation fees and for compensation at the end of a job; the limitation
 * period has only its sorting words and no way to be read. The wage patterns come from the finance
 * questions, so both groups understand a wage alike. Much of the rest keeps apart who owes whom,
 * since the same words with the parties exchanged ask for another figure. The logic in decides
 * asks for the local average wage once the salary is high enough for a cap to matter.
 */
import { HIGHEST_WAGE_CAP } from '../../../../calc/rates/labor.ts';
import { ANY_PARTY, EMPLOYER } from '../everyday-words.ts';
import type { Questions } from '../question.ts';
import { PER_MONTH, SAYS_WAGE, SAYS_YEARLY_WAGE } from './finance.ts';

/**
 * Serves both as the subject and as something a bare amount can belong to, which is how 50 万的诉讼费
 * is read without a label.
 */
const FEE = '(?:案件|法院)?(?:诉讼费用?|受理费)|起诉费';
/** Then the rest of the fee may be asked for. */
const BEARS_IT = '[^\\p{P}多几]{0,2}(?:付|交|缴|给)(?!多少|几多)';

/** Who ends the contract against the law owes the other something else. */
const EMPLOYEE = '(?:[我你他她]|员工|职工|职员|雇员|工人|经理|会计)(?:单方面?|自己|是)?';
/** 给公司 and 赔公司 ask for what the employee owes. */
const BETWEEN_THEM = `(?<![给赔补偿对])(?:${EMPLOYER})|我[们哋](?=${EMPLOYER})|向(?=${EMPLOYER})|单方面?(?=违法|非法)|一共|总共|合共|共|跟|与|同|付|支付|拿到?|领到?|得到|获得|收到?`;

/**
 * Compensation needs a wage, the years and a reason, or a formula such as N+1 in place of the
 * reason. The lookbehinds tie a reason to the right party: 公司违法解除 is read as illegal, but 员工违法解除
 * is not, and 被迫解除 is refused when the employer stands before it. Not renewing counts only with
 * 公司, 单位 or 老板 in front, so 我不续签 gives no reason.
 */
export const legal: Pick<
  Questions,
  'calc_litigation_fee' | 'calc_labor_compensation' | 'calc_statute'
> = {
  calc_litigation_fee: {
    kind: 'legal',
    words: ['诉讼费', '受理费', '标的额'],
    topic: '诉讼费',
    reads: {
      examples: ['标的额 50 万的诉讼费'],
      subject: FEE,
      says: {
        amount: {
          name: '标的额',
          label:
            '(?:诉讼|案件|案子|争议)?标的(?:额|金额|数额)?|争议金额|涉案金额|诉讼请求(?:金额)?|诉请(?:金额)?|索赔(?:金额)?',
          of: `${FEE}|官司|案件|案子`,
        },
      },
      ways: [['amount']],
      // The schedule is the one for property cases: contracts and debts, not divorce, work or administration.
      beside: `(?:${ANY_PARTY})(?!${BEARS_IT})|付(?=多少|几多)|(?:买卖|采购|供货|借款|租赁|承揽|加工|服务|委托|运输|装修|建设|工程|施工)*合同|民间借贷|货款|借款|欠款|工程款|租金|债务|经济|财产|民事|纠纷|官司|案件?|案子|起诉|上诉|诉讼|打|告|立案|法院|一审|二审|原告|被告|违约|拖?欠|欠钱|欠债|不还钱?|不付款|还钱?|追讨?|拖数|预交|收`,
    },
  },
  calc_labor_compensation: {
    kind: 'legal',
    words: ['N+1', '2N', '经济补偿', '赔偿金', '辞退补偿'],
    topic: '补偿金',
    reads: {
      examples: [
        '公司裁员，月薪 1 万，工作 3 年，经济补偿多少',
        '月薪 1 万，工作 3 年，N+1 是多少',
      ],
      subject: '(?:经济|离职|裁员|辞退|解雇)?(?:补偿|赔偿)金?|[赔补](?=多少|几多)|n(?:\\+|加)1|2n',
      says: {
        monthly_salary: SAYS_WAGE,
        yearly: SAYS_YEARLY_WAGE,
        work_years: {
          name: '工作年限',
          label:
            '工龄|司龄|工作年限|(?:在(?:这家?|这个|本)?(?:公司|单位|厂里?))?(?:工作|入职|服务|任职|在职|上班|干|做)(?:了|咗)?(?:有|已经)?满?',
          counts: 'years',
        },
        dismissal_type: {
          name: '离开的原因（如公司裁员、协商解除、违法辞退、公司不续签）',
          choices: {
            mutual: '协商(?:一致)?(?:解除|离职)(?:劳动合同|合同)?|协商一致',
            layoff: '(?:经济性|被)?裁员|被?裁(?:掉|了)?',
            illegal: `(?:违法|非法)的?(?:辞退|解雇|开除|裁员)|(?<!${EMPLOYEE})(?:违法|非法)的?(?:解除|终止)(?:劳动合同|合同)?`,
            constructive: `(?<!${EMPLOYER})被迫(?:辞职|离职|解除)(?:劳动合同)?`,
            expiry_not_renew: '(?:公司|单位|老板)不(?:再|肯|愿意?)?续(?:签|约)(?:合同|劳动合同)?',
          },
        },
        average: {
          name: '当地职工月平均工资（月薪按它的三倍封顶）',
          label: '(?:当地|本地|本市|全市|上年度?|社会)+(?:职工)?的?月?平均工资|(?:当地)?社平工资',
        },
        formula: {
          name: '离开的原因（如公司裁员、协商解除、违法辞退、公司不续签）',
          choices: { 'N+1': 'n(?:\\+|加)1', '2N': '2n' },
        },
      },
      ways: [
        ['monthly_salary', 'work_years', 'dismissal_type', 'average?'],
        ['monthly_salary', 'work_years', 'formula', 'dismissal_type?', 'average?'],
        ['yearly', 'work_years', 'dismissal_type', 'average?'],
        ['yearly', 'work_years', 'formula', 'dismissal_type?', 'average?'],
      ],
      beside: `${BETWEEN_THEM}|${PER_MONTH}|(?:拖欠|欠发|不发|欠)(?:工资|薪水|薪)|(?:辞退|解雇|解聘|炒鱿鱼|炒)|离职|(?:单方面?)?解除|劳动合同|合同(?:到期|期满)?|到期|期满|[赔补]|拿|给`,
      mainland: '经济补偿|n(?:\\+|加)1|2n',
      // The defaults of 0 keep a wage that was not told from turning the maximum into NaN, which
      // would silence the check. A yearly wage is compared by the month: 800000 / 12 is about
      // 66,667, above the cap, so 年薪 80 万 asks for the average. Once the average is told, nothing
      // more is needed.
      decides: ({ monthly_salary: monthly = 0, yearly = 0, average }) =>
        !average && Math.max(Number(monthly), Number(yearly) / 12) > HIGHEST_WAGE_CAP
          ? 'average'
          : undefined,
    },
  },
  calc_statute: { kind: 'legal', words: ['诉讼时效', '还能起诉', '过期'] },
};
