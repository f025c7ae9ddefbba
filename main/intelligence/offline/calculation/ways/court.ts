import { way } from './way.ts';

const OTHERS =
  '供应商|经销商|买家|卖家|房东|租客|房客|邻居|亲戚|老乡|熟人|合伙人|男友|女友|男朋友|女朋友|学生|家长|室友|同学|别人';

/** Who has paid the fee asks something else; behind what was repaid stands the rest, or the whole. */
const IS_PAID = '[交缴]了|(?<!已经)付了|被打|打[了伤]|(?:已还|还了).*欠(?!我?(?:利息|违约金))';

const DIGIT = '[\\d一二两三四五六七八九十百]';
const CONTRACT = `合同(?!款)[总价款金标的额是为]*${DIGIT}|[\\d万元][^,]{0,4}合同(?![款违])`;
const OWED = '借|欠|(?:不|没有?|未)[^,]{0,2}[还给付结退回]|已经?[还付]|还了';
/** A penalty may be all that is claimed on a contract, unless another clause says that its price is owed. */
const PENALTY = `^(?=.*违约金)(?=.*(?:${CONTRACT}))(?!(?:.*,)?(?![^,]*违约金)[^,]*(?:${OWED})).`;

/** 标的 100 万，20 万是利息: a part of it. 本金 holds none, 50 万是货款 neither, and 另外 adds to it. */
const PART =
  '(?<!(?:本金|万[是为]).*|(?:另外|还有)[^,]*)[\\d万元][是为系](?:逾期)?(?:利息|违约金|滞纳金)(?!.*本金)';

/** 员工返还 3 万, while 员工起诉公司返还押金 claims something from the firm, and so does 公司欠他 5 万. */
const DEBT = '(?<!(?:公司|单位|老板)[还拖]?)欠|借|(?:不|员工)[返归]?还';
/** A labour dispute has a fee of its own; a debt is none, and nothing between a worker and a neighbour. */
const LABOUR_DISPUTE = `^(?!.*(?:${DEBT}|${OTHERS}))(?=.*(?:员工|职工|雇员|工人|劳动者)).*(?:起诉|告|[要请]求|赔)`;

export const litigationFee = way('calc_litigation_fee', ['amount', 'interest', 'repaid'], {
  not: new RegExp([IS_PAID, PENALTY, PART, LABOUR_DISPUTE].join('|')),
  stays: new RegExp(LABOUR_DISPUTE),
  asks: /诉讼费|受理费|立案费|起诉|官司|法院/,
  alone: 'amount',
  results: '诉讼费|诉讼费用|受理费|案件受理费|起诉费|起诉费用|立案费',
  words: [
    '民事|经济|小额|涉案|争议|到期|逾期|诉讼|起诉|起诉状|起诉到法院|法院|收费|官司|打|由|预交|预缴|告|案子|案件|案|立案|一审|简易程序|普通程序|调解|调解结案',
    '合同|买卖合同|采购合同|租赁合同|服务合同|施工合同|股权|借款合同纠纷|财产纠纷|债务|纠纷|民间借贷',
    `${OTHERS}|对方|开发商|承包商|包工头|老板|公司|有人|人家|甲方|乙方|原告`,
    '前|去年|前年|上个月|一直|拖着|贵不贵|委托|请求|诉请|判令|要求|偿还|归还|返还|退还|要回|追回|讨回|追讨|讨要|索要|赔偿|还我|还钱|还款|违约|剩余的|剩下的',
    '没交|总额|块|和|及|以及|加|加上|另外|还有|一共|总共|合计|借条上|欠条上|合同上|写的是|写着',
  ].join('|'),
  missing: ({ amount }) => [amount === undefined && '标的额（要对方付的总数，人民币）'],
  remarks: () => [
    '这是财产案件一审或二审的受理费，由原告（上诉人）预交，最后由败诉方负担；不含律师费。劳动争议每件 10 元。',
  ],
});
