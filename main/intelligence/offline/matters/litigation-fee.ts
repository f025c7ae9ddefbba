import type { Figure } from '../reading/figures.ts';
import { assign, type Labels, type Reading } from '../reading/reading.ts';
import type { Reply } from './matter.ts';

const FEE =
  /诉讼费|受理费|起诉费|立案费|上诉费|官司费|(?:打官司|起诉|上诉|告[他她它对]|立案|打到法院|上法院).{0,16}(?:多少钱|多少费|费用|要交多少|交多少|花多少|收费|收多少)/;
/** Not how much, or not the fee for a dispute about money. */
const OTHERWISE =
  /谁|由.{0,4}[付出交]|已经?[付交]|退|承担|负担|减免|缓交|免交|律师费|离婚|劳动|仲裁|工资|行政|专利|商标|著作权|知识产权|名誉|肖像|人格|执行费|保全|支付令|破产|股权|赔偿金?已/;

const LABELS = {
  // Principal, interest and penalty make the claim together.
  claim: {
    adds: true,
    words:
      /标的额?|争议金额|涉案金额|诉请|诉讼请求|索赔|欠款?|货款|借款?|本金|利息|违约金|工程款|租金|房租|尾款|货|款|债|还|赔偿?|纠纷|案|官司|起诉|诉讼费|受理费/,
  },
  paid: { words: /(?:交|付|花)了/ },
} satisfies Labels<string>;

/** 每月 8000 and 月租 8000 are no claim: that depends on how many months are owed. */
const isRepeated = (text: string, { unit, at, end }: Figure): boolean =>
  unit === 'yuan' &&
  (/(?:(?:每个?[月年]|[月年]租|月供)[^,。;!?\d]{0,6}|一个?[月年])$/.test(text.slice(0, at)) ||
    /^(?:每|一个?|\/)[月年]/.test(text.slice(end)));

/** What a court takes for a dispute about money. */
export function litigationFee(reading: Reading): Reply | undefined {
  const { text } = reading;
  if (!FEE.test(text) || OTHERWISE.test(text)) return undefined;
  const figures = reading.figures.filter((figure) => !isRepeated(text, figure));
  const { told, open, unclear } = assign({ ...reading, figures }, LABELS);
  if (told.paid !== undefined) return undefined;
  const amounts = open.filter(({ unit }) => unit === 'yuan');
  const [single] = amounts;
  const claim = told.claim ?? (amounts.length === 1 ? single!.value : undefined);
  // 诉讼费怎么算 asks for the schedule.
  if (claim === undefined && /怎么算|标准|怎么?收/.test(text)) return undefined;
  const isUnclear = unclear || single?.vague || single?.currency || (told.claim && single);
  if (claim === undefined || isUnclear || figures.some(({ unit }) => unit === 'share')) {
    return {
      is: 'asked',
      topic: '诉讼费',
      missing: ['标的额（要对方付的总数，人民币）'],
      example: '对方欠我 15 万货款，起诉要多少诉讼费',
      bare: '标的额',
    };
  }
  return {
    is: 'calculated',
    name: 'calc_litigation_fee',
    args: ['--amount', `${claim}`],
    assumes: [
      '这是财产案件一审或二审的受理费，由原告（上诉人）预交，最后由败诉方负担；不含律师费。',
    ],
  };
}
