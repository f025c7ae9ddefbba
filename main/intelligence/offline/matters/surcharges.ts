import { cents } from '../../../calc/money.ts';
import {
  EDUCATION_RATE,
  LOCAL_EDUCATION_RATE,
  SURCHARGE_CITY_RATES,
} from '../../../calc/rates/vat.ts';
import { withRemark } from '../calculation/result-text.ts';
import { assign, type Reading } from '../reading/reading.ts';
import { figures, yuan, type Figures, type Reply } from './matter.ts';
import { SALES, vat } from './vat.ts';

const SURCHARGES = /附加税|城建税|教育费附加|城市维护建设税/;
/** 增值税和附加一共多少; a 专项附加扣除 is none. */
const IN_SHORT = /(?<!专项)附加费?(?:一?共|合计|总共|分别|各|要|是|多少|怎么|\p{P}|$)/u;

/** What VAT is reckoned from, and none that was paid. */
const BASIS = new RegExp(
  `${SALES.source}|[销进]项(?:税额?)?|抵扣|留抵(?:税额)?|专票|专用发票|价税合计|含税`,
);

const RULE =
  '**附加税费按实际缴纳的增值税计算**：城市维护建设税市区 7%、县城和镇 5%、其他地区 1%，教育费附加 3%，地方教育附加 2%。小规模纳税人、小型微利企业和个体工商户减半征收（执行至 2027 年底）。月销售额不超过 10 万元（季度 30 万元）的，免征教育费附加和地方教育附加。\n\n依据：《城市维护建设税法》第 4 条；《征收教育费附加的暂行规定》；财政部 税务总局公告 2023 年第 12 号；财税〔2016〕12 号';

const sum = (amounts: readonly number[]): number =>
  cents(amounts.reduce((total, amount) => total + amount, 0));

type Location = keyof typeof SURCHARGE_CITY_RATES;
const EDUCATION = [EDUCATION_RATE, LOCAL_EDUCATION_RATE];

/** What is levied on the VAT that was paid, and what small companies pay of it. */
function leviedOn(paid: number, location: Location, education = EDUCATION) {
  const each = [SURCHARGE_CITY_RATES[location], ...education].map((rate) => cents(paid * rate));
  // As on the return: the reduction of each is rounded.
  return { whole: sum(each), half: sum(each.map((amount) => amount - cents(amount / 2))) };
}

const IN_CITY = '公司在市区；在县城、镇的，城建税按 5%。';
const NO_EDUCATION =
  '季度销售额不超过 30 万元的，免征教育费附加和地方教育附加（财税〔2016〕12 号），只计城建税。';
const halved = (amount: number): string =>
  `小规模纳税人、小型微利企业和个体工商户减半征收（执行至 2027 年底），附加税费是 ${yuan(amount)}。`;

/** The VAT on sales together with its surcharges. */
function withSurcharges(answer: Figures, location: Location): Reply {
  const { payable, isSmallTaxpayer, isWithinLimit = false } = answer.vat!;
  const { whole, half } = leviedOn(payable, location, isWithinLimit ? [] : EDUCATION);
  const due = isSmallTaxpayer ? half : whole;
  const rows = [
    `- **附加税费**：${yuan(due)}${isSmallTaxpayer && due > 0 ? '（已减半）' : ''}`,
    `- **税费合计**：${yuan(sum([payable, due]))}`,
  ];
  const text = answer.text.replace(/^- \*\*应纳增值税.*$/m, (row) => [row, ...rows].join('\n'));
  const assumes = [
    isWithinLimit && NO_EDUCATION,
    location === 'city' && IN_CITY,
    !isSmallTaxpayer && halved(half),
  ];
  return {
    ...answer,
    text: due > 0 ? assumes.filter((one) => one !== false).reduce(withRemark, text) : text,
  };
}

export function surcharges(reading: Reading): Reply | undefined {
  const { text } = reading;
  if (!SURCHARGES.test(text) && !(IN_SHORT.test(text) && /vat|税|销项/.test(text)))
    return undefined;
  if (reading.figures.length === 0) return { is: 'rule', name: 'surcharges', text: RULE };
  const { told, open, unclear } = assign(reading, {
    paid: { words: /vat|交了|缴了|(?<!附加|城建|建设|含)税/ },
    basis: { words: BASIS, adds: true },
  });
  const location = /县城|镇/.test(text) ? 'county' : /农村|乡/.test(text) ? 'other' : 'city';
  const [single, ...others] = open.filter(({ unit }) => unit === 'yuan');
  // 小规模季度 25 万 tells sales, and no VAT that was paid.
  const isOnlyFigure = told.basis === undefined && others.length === 0 && !/季|月/.test(text);
  const paid = told.paid ?? (isOnlyFigure ? single?.value : undefined);
  if (paid === undefined || unclear) {
    // Whoever names them wants a figure, however it is put.
    const onSales = vat({ ...reading, text: `${text},vat多少` });
    if (onSales?.is === 'figures' && onSales.vat) return withSurcharges(onSales, location);
    if (onSales?.is === 'asked' && told.basis !== undefined) return onSales;
    return {
      is: 'asked',
      topic: '附加税费',
      missing: ['实际缴纳的增值税'],
      example: '交了增值税 1 万元，附加税多少',
    };
  }
  const { half } = leviedOn(paid, location);
  if (/小规模|个体|小微|小型微利/.test(text)) {
    const rows = [
      `- **附加税费**：${yuan(half)}（已减半）`,
      `- **税费合计**：${yuan(sum([paid, half]))}`,
      '- **法律依据**：《城市维护建设税法》第 4 条；财政部 税务总局公告 2023 年第 12 号（执行至 2027 年底）',
    ];
    return figures('calc_vat', 'VAT 计算结果', rows, location === 'city' ? [IN_CITY] : []);
  }
  return {
    is: 'calculated',
    name: 'calc_vat',
    args: ['surcharge', '--vat-paid', `${paid}`, '--location', location],
    assumes: [...(location === 'city' ? [IN_CITY] : []), halved(half)],
  };
}
