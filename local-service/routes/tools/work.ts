/*
 * Answers labour law and staffing forms: severance, court fees, limitation periods, overtime,
 * leave and wage checks. Severance is passed on to the program's own calculator as command-line
 * arguments, and court fees to courtFee; the rest is worked out here from short tables and fixed
 * factors. Unknown choices fall back to a usual case instead of failing, whereas invalid numbers
 * are refused with status 422.
 */
import { localDay } from '#bridge/rules/local-day.ts';
import { MINIMUM_WAGES } from '#bridge/rules/minimum-wages.ts';
import { handleCalcLaborCompensation } from '#main/calc/labor-compensation.ts';
import { courtFee } from './rates.ts';
import { HttpError } from '#local-service/http/routes.ts';
import { calculated, fixed, percent, tools, type Form } from './tool.ts';

/**
 * The list for a kind is spread right after --type, so its first entry must be the type and
 * further flags follow it.
 */
const KINDS: Record<string, string[]> = {
  N: ['mutual'],
  'N+1': ['no_fault', '--proxy-notice'],
  '2N': ['illegal'],
};

/** As the program itself calculates it. */
function severance({ number }: Form, kind: string) {
  // Zero stands for "not entered": the cap argument is then left out, so the calculator is not
  // told of a cap of 0.
  const average = number('average');
  const result = calculated(
    handleCalcLaborCompensation([
      '--salary',
      `${number('monthly_salary')}`,
      '--years',
      `${number('work_years')}`,
      ...(average ? ['--avg-salary-3x', `${average * 3}`] : []),
      '--type',
      ...(KINDS[kind] ?? KINDS['N']!),
    ]),
  );
  return {
    compensation: Number(result.total_compensation),
    n_value: Number(result.breakdown?.n_months),
    formula: `${result.formula}`,
    legal_basis: '《劳动合同法》第 40、47、87 条',
    ...(result.uncapped && { 提示: `${result.uncapped}` }),
  };
}

/** 《工伤保险条例》第三十五至三十七条: months of wage, by grade. */
const INJURY_MONTHS = [27, 25, 23, 21, 18, 16, 13, 11, 9, 7];

/**
 * Multiples of the hourly wage; a type that is not listed counts as a weekday.
 */
const OVERTIME: Record<string, number> = { weekday: 1.5, weekend: 2, holiday: 3 };

export const workTools = tools({
  '/api/legal/calc/compensation': (form) => severance(form, form.text('dismissal_type', 'N')),
  '/api/legal/calc/severance': (form) => {
    // This form uses its own short codes, translated here to the keys of KINDS.
    const kinds: Record<string, string> = { n: 'N', n1: 'N+1', '2n': '2N' };
    return severance(form, kinds[form.text('termination_type', 'n')] ?? 'N');
  },
  '/api/legal/calc/litigation-fee': ({ has, number }) => {
    // Asking has first lets an untouched form through with 0, while a 0 that somebody typed is
    // refused.
    if (has('amount') && number('amount') === 0) throw new HttpError(422, '标的额必须大于 0');
    const total = courtFee(number('amount'));
    return { fee: total, 简易程序减半: total / 2, legal_basis: '《诉讼费用交纳办法》第 13、16 条' };
  },
  '/api/legal/calc/statute': ({ text }) => {
    const type = text('case_type', 'general');
    const end = new Date(`${text('start_date', localDay())}T00:00:00Z`);
    // Kept from before the year changes: 2024-02-29 plus one year rolls over to March 1, and the
    // differing day gives that away. Day 0 then steps back to 2025-02-28.
    const day = end.getUTCDate();
    end.setUTCFullYear(end.getUTCFullYear() + (type === 'labor' ? 1 : 3));
    // A month without that day ends the period with its last one.
    if (end.getUTCDate() !== day) end.setUTCDate(0);
    // Part of a day counts as a whole one, so a day and a half left is shown as 2.
    const days = Math.ceil((end.getTime() - Date.now()) / 86_400_000);
    return {
      时效届满日: end.toISOString().slice(0, 10),
      状态: days > 0 ? `还有 ${days} 天` : '已经届满',
      legal_basis: type === 'labor' ? '《劳动争议调解仲裁法》第 27 条' : '《民法典》第 188 条',
      提示: '催告、起诉、对方还款或者承诺还款，都会使时效重新计算',
    };
  },
  '/api/hr/calc/overtime': ({ number, text }) => {
    const times = OVERTIME[text('overtime_type', 'weekday')] ?? 1.5;
    // A month has 21.75 paid days of 8 hours: 8,700 makes 50 an hour, and 8 weekend hours at
    // double pay make 800.
    const hourly = number('monthly_salary') / 21.75 / 8;
    // Two field names are accepted, and hours wins. The inner call runs in either case, so an
    // invalid overtime_hours is refused even beside valid hours.
    const hours = number('hours', number('overtime_hours'));
    return {
      加班费: fixed(hourly * times * hours),
      小时工资: fixed(hourly),
      formula: `月工资 ÷ 21.75 ÷ 8 × ${times} × ${hours}`,
      legal_basis: '《劳动法》第 44 条',
    };
  },
  '/api/hr/calc/annual-leave': ({ number }) => {
    const years = number('years');
    // The lower bounds belong to the higher step: exactly 1 year gives 5 days, 10 give 10 and 20
    // give 15.
    const days = years < 1 ? 0 : years < 10 ? 5 : years < 20 ? 10 : 15;
    return { 年休假: `${days} 天`, legal_basis: '《职工带薪年休假条例》第 3 条' };
  },
  '/api/hr/calc/probation-salary': ({ number }) => ({
    试用期工资下限: fixed(number('monthly_salary') * 0.8),
    legal_basis: '《劳动合同法》第 20 条',
    提示: '还不得低于单位相同岗位最低档工资，也不得低于当地最低工资标准',
  }),
  '/api/hr/calc/dispatch-ratio': ({ number }) => {
    const [all, sent] = [number('total_employees'), number('dispatched_count')];
    // Exactly a tenth is still within the limit. With no employees entered, percent shows a dash
    // instead of dividing by zero.
    return {
      派遣比例: percent(sent, all),
      结论: sent > all * 0.1 ? '超过 10% 的上限' : '没有超过 10% 的上限',
      最多可用: `${Math.floor(all * 0.1)} 人`,
      legal_basis: '《劳务派遣暂行规定》第 4 条',
      提示: '用工总量只算直接雇用和派遣的人数，不含外包',
    };
  },
  '/api/hr/calc/injury-compensation': ({ number, text }) => {
    const grade = Number(text('disability_level', '1'));
    // Grades start at 1 and the list at 0: grade 10 reads the last entry, 7 months, so a wage of
    // 6,000 gives 42,000.
    const months = INJURY_MONTHS[grade - 1] ?? 7;
    return {
      一次性伤残补助金: fixed(number('monthly_salary') * months),
      formula: `本人工资 × ${months} 个月（${grade} 级）`,
      legal_basis: '《工伤保险条例》第 35 至 37 条',
      提示: '五至十级离职时，另有医疗补助金和就业补助金，标准由各省规定',
    };
  },
  '/api/hr/calc/salary-compliance': ({ number, text }) => {
    const key = text('city', 'beijing') as keyof typeof MINIMUM_WAGES;
    // The cast above checks nothing at run time, so an unknown city arrives here and takes
    // Beijing's whole record, keeping name, wage and source consistent.
    const { city, wage: lowest, since, source } = MINIMUM_WAGES[key] ?? MINIMUM_WAGES.beijing;
    const salary = number('base_salary');
    const due = (salary / 21.75 / 8) * 1.5 * number('overtime_h');
    return {
      最低工资:
        salary < lowest ? `低于${city} ${lowest} 元的标准` : `达到${city} ${lowest} 元的标准`,
      社保基数:
        number('si_base') < salary
          ? '低于实际工资；未达当地缴费基数上限的，应当补足'
          : '不低于实际工资',
      应付加班费: fixed(due),
      legal_basis: `${city}最低工资标准：${source}公布，${since} 起执行`,
      提示: '加班按工作日 1.5 倍计算；最低工资以当地最新公布的为准',
    };
  },
});
