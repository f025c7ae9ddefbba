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

/** 每月 8000 and 每人 8000 are no claim: that depends on how many of them are owed. 欠了一年 15 万 is one. */
const isRepeated = (text: string, { unit, at, end }: Figure): boolean =>
  unit === 'yuan' &&
  (/(?:(?:每个?[月年人家]|(?<!一)[月年]租|月供)[^,。;!?\d]{0,6}|(?<![了过欠拖借给][我他她你]?)一个?[月年])$/.test(
    text.slice(0, at),
  ) ||
    /^(?:(?:每|\/)[月年]|一个?[月年](?![多没未不前了还半过]))/.test(text.slice(end)));

/** 对方给了 3 万, but not 借给了他 3 万. */
const isPaidBack = (text: string, { unit, at }: Figure): boolean =>
  unit === 'yuan' &&
  /(?:(?:还|退|(?:[他她]|对方|只|才)给)[了过](?![他她]|定金|货)|已经?[归偿]?还)[^欠,。;!?\d]{0,4}$/.test(
    text.slice(0, at),
  );

/** 我欠他 3 万 takes nothing off his debt, and adds nothing. */
const isOwnDebt = (text: string, { unit, at }: Figure): boolean =>
  unit === 'yuan' && /我们?(?:方|公司)?也?欠[^,。;!?\d]{0,3}$/.test(text.slice(0, at));

/** The figures that make the claim, and what was paid back of it. */
function partsOf({ text, figures }: Reading): { figures: readonly Figure[]; paidBack: number } {
  const last = figures.at(-1);
  if (last && text.slice(0, last.at).endsWith('标的额')) return { figures: [last], paidBack: 0 };
  const owed = figures.filter((figure) => !isRepeated(text, figure) && !isPaidBack(text, figure));
  // 借了 20 万，还欠 15 万 says what is left; 还欠利息 adds to it.
  const left = text.search(
    /(?<=(?:借|共|总|[还付][了过]|已经?还).*)[还尚仍][欠差](?!利息|违约金)|剩/,
  );
  const rest = owed.filter(({ at, unit }) => unit === 'yuan' && left >= 0 && at > left);
  if (rest.length > 0) return { figures: rest, paidBack: 0 };
  const foreign = owed.filter((figure) => !isOwnDebt(text, figure));
  // Interest that was paid leaves the loan as it was.
  const paid = figures.filter(
    (figure) => isPaidBack(text, figure) && !/利息.{0,2}$/.test(text.slice(0, figure.at)),
  );
  return {
    figures: foreign.some(({ unit }) => unit === 'yuan') ? foreign : owed,
    paidBack: paid.reduce((sum, { value }) => sum + value, 0),
  };
}

/** What a court takes for a dispute about money. */
export function litigationFee(reading: Reading): Reply | undefined {
  const { text } = reading;
  if (!FEE.test(text) || OTHERWISE.test(text)) return undefined;
  const { figures, paidBack } = partsOf(reading);
  const { told, open, unclear } = assign({ ...reading, figures }, LABELS);
  if (told.paid !== undefined) return undefined;
  const amounts = open.filter(({ unit }) => unit === 'yuan');
  const [single] = amounts;
  const whole = told.claim ?? (amounts.length === 1 ? single!.value : undefined);
  const claim = whole !== undefined && paidBack < whole ? whole - paidBack : whole;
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
