/*
 * Answers the health and study forms. The health handlers apply formulas to body data, with
 * `basal` supplying the resting energy for the daily calorie target. The study handlers look up a
 * row in a table, falling back to a default for unknown options, and scale or compare it with the
 * input.
 */
import { fixed, tools, type Form } from './tool.ts';

/** Mifflin–St Jeor */
const basal = ({ number, text }: Form) =>
  10 * number('weight', 60) +
  6.25 * number('height', 165) -
  5 * number('age', 30) +
  (text('gender', 'male') === 'male' ? 5 : -161);

/** A year's tuition and living in 万元, from low to high, as consultants reckon. */
const STUDY: Record<string, [country: string, low: number, high: number]> = {
  us: ['美国', 35, 60],
  uk: ['英国', 30, 45],
  au: ['澳大利亚', 28, 40],
  ca: ['加拿大', 22, 35],
  hk: ['中国香港', 22, 35],
  sg: ['新加坡', 20, 35],
  jp: ['日本', 10, 18],
  eu: ['欧洲', 10, 25],
};

/** Rows of equal level as the makers of the tests publish them: the lowest score of each band. */
const LEVELS: Record<string, number[]> = {
  ielts: [8.5, 8, 7.5, 7, 6.5, 6, 5.5, 5],
  toefl: [115, 110, 102, 94, 79, 60, 46, 35],
  det: [155, 145, 135, 125, 115, 105, 95, 85],
  pte: [89, 84, 76, 66, 56, 46, 36, 29],
};

export const peopleTools = tools({
  '/api/pulmonary/calc/bmi': ({ number }) => {
    const metres = number('height', 165) / 100;
    // Height comes in centimetres. At 165 cm and 60 kg this is 60 / 2.7225, about 22.0; the grade
    // uses the unrounded value.
    const bmi = number('weight', 60) / metres ** 2;
    return {
      score: fixed(bmi, 1),
      grade: bmi < 18.5 ? '偏轻' : bmi < 24 ? '正常' : bmi < 28 ? '超重' : '肥胖',
      正常体重: `${fixed(18.5 * metres ** 2, 1)} 到 ${fixed(23.9 * metres ** 2, 1)} kg`,
    };
  },
  '/api/pulmonary/calc/bmr': (form) => {
    const rest = basal(form);
    const daily = rest * Number(form.text('activity', '1.2'));
    // An unlisted goal leaves the daily need unchanged. The target never drops below 1200: a daily
    // need of 1560 less 500 would be 1060, so 1200 is shown.
    const goal = { lose: -500, gain: 300 }[form.text('goal', 'lose')] ?? 0;
    return {
      基础代谢: `${Math.round(rest)} 千卡`,
      每日消耗: `${Math.round(daily)} 千卡`,
      每日目标: `${Math.round(Math.max(daily + goal, 1200))} 千卡`,
      提示: '怀孕、哺乳或患病时请先咨询医生',
    };
  },
  '/api/pulmonary/calc/heart-rate-zone': ({ number, text }) => {
    const rest = number('resting_hr', 70);
    // The range between resting and maximum rate. Age 30 and 70 at rest leave 120, so 50 to 70 %
    // gives 130 to 154; with a heart condition it is 106 to 130.
    const spare = 220 - number('age', 30) - rest;
    const [low, high] = text('condition', 'no') === 'yes' ? [0.3, 0.5] : [0.5, 0.7];
    return {
      目标心率: `每分钟 ${Math.round(rest + spare * low)} 到 ${Math.round(rest + spare * high)} 次`,
      最大心率: `每分钟 ${220 - number('age', 30)} 次`,
      提示: low < 0.5 ? '有心脏病史的，先由医生确认能否运动' : '运动时能说话、不能唱歌，强度正好',
    };
  },
  '/api/education/calc/study-cost': ({ text }) => {
    const [country, low, high] = STUDY[text('country', 'us')] ?? STUDY.us!;
    const city = text('city_tier', 'tier1') === 'tier1' ? 1 : 0.85;
    // Degrees other than these two take one year in 英国 and two elsewhere. The test compares the
    // label from `STUDY`, so the two must stay the same.
    const years =
      { bachelor: 4, phd: 4 }[text('degree', 'bachelor')] ?? (country === '英国' ? 1 : 2);
    return {
      国家或地区: country,
      每年费用: `${Math.round(low * city)} 到 ${Math.round(high * city)} 万元`,
      全程费用: `${Math.round(low * city * years)} 到 ${Math.round(high * city * years)} 万元（${years} 年）`,
      提示: '粗略估算，博士多有奖学金；以学校公布的学费为准',
    };
  },
  '/api/education/calc/score-convert': ({ text, number }) => {
    const score = number('score');
    const own = LEVELS[text('exam_type', 'ielts')] ?? LEVELS.ielts!;
    // Scores run from high to low, so the first band reached is the best one. IELTS 7.2 lands in
    // row 3, which reads 94 for TOEFL because the same index is used in the other lists.
    const row = own.findIndex((lowest) => score >= lowest);
    if (row < 0) return { result: '分数低于可以换算的范围' };
    const level = (test: string) =>
      LEVELS[test] === own ? String(score) : `约 ${LEVELS[test]![row]}`;
    return {
      雅思: level('ielts'),
      托福: level('toefl'),
      多邻国: level('det'),
      PTE: level('pte'),
      提示: '各校认可的换算不同，以录取要求为准',
    };
  },
  '/api/education/calc/prep-timeline': ({ number, text }) => {
    const exam = text('exam', 'ielts');
    const [step, hoursEach, start, name] = {
      ielts: [0.5, 90, 5.5, '雅思'],
      toefl: [10, 80, 70, '托福'],
      gre: [5, 60, 300, 'GRE'],
      gmat: [30, 50, 550, 'GMAT'],
    }[exam] ?? [0.5, 90, 5.5, '雅思'];
    // An empty, unreadable or zero score falls back to the exam's starting score.
    const now = Number.parseFloat(text('current_score')) || Number(start);
    // From 5.5 to 7 in IELTS is three steps of 90 hours: 270 hours, or 18 weeks at 15 a week. A
    // target already reached gives zero.
    const hours = Math.max(0, ((number('target_score') - now) / Number(step)) * Number(hoursEach));
    const weeks = Math.ceil(hours / Math.max(1, number('hours_per_week', 15)));
    return {
      考试: String(name),
      预计学习: `${Math.round(hours)} 小时`,
      需要时间: weeks ? `${weeks} 周` : '已经达到目标',
      安排: '前一半时间补弱项，后一半时间每周一次模考',
    };
  },
});
