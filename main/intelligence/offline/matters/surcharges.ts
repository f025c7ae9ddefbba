import { cents } from '../../../calc/money.ts';
import {
  EDUCATION_RATE,
  LOCAL_EDUCATION_RATE,
  SURCHARGE_CITY_RATES,
} from '../../../calc/rates/vat.ts';
import { assign, type Reading } from '../reading/reading.ts';
import { yuan, type Reply } from './matter.ts';
import { SALES } from './vat.ts';

/** What is levied on the VAT that was paid. */
export function surcharges(reading: Reading): Reply | undefined {
  const { text } = reading;
  if (!/附加税|城建税|教育费附加|城市维护建设税/.test(text)) return undefined;
  const { told, open, unclear } = assign(reading, {
    paid: { words: /vat|交了|缴了|税/ },
    sales: { words: SALES },
  });
  const paid = told.paid ?? (open.length === 1 ? open[0]!.value : undefined);
  if (paid === undefined || unclear) {
    return {
      is: 'asked',
      topic: '附加税费',
      missing: ['实际缴纳的增值税'],
      example: '交了增值税 1 万元，附加税多少',
    };
  }
  const location = /县城|镇/.test(text) ? 'county' : /农村|乡/.test(text) ? 'other' : 'city';
  const rate = SURCHARGE_CITY_RATES[location] + EDUCATION_RATE + LOCAL_EDUCATION_RATE;
  return {
    is: 'calculated',
    name: 'calc_vat',
    args: ['surcharge', '--vat-paid', `${paid}`, '--location', location],
    assumes: [
      ...(location === 'city' ? ['公司在市区；在县城、镇的，城建税按 5%。'] : []),
      `小规模纳税人、小型微利企业和个体工商户减半征收（执行至 2027 年底），附加税费是 ${yuan(cents((paid * rate) / 2))}。`,
    ],
  };
}
