/*
 * Runs construction cost questions through context building and answering, and looks for the
 * decisive figures in the reply.
 */
import { expect, test } from 'vitest';
import { answerTo } from '#local-service/chat/answer.ts';
import { inContext } from '#local-service/chat/follow-up.ts';

test.each<[questions: string[], ...said: string[]]>([
  [['1200平方钢结构厂房大概多少钱一平', '那如果是3000平呢？'], '¥7,194,000'],
  [['约定5%以内不调 基期价3850 现在4320 用了260吨 能调多少'], '应调增 ¥72,150.00'],
  [['基期价 4320 元，施工期价 3850 元，260 吨，价差多少'], '应调减 ¥66,040.00'],
  [['基期价 100，现在 104，用了 50 吨，调差多少'], '不调'],
  [['送审价2860万 审定2590万 核减率多少'], '9.44%', '¥2,700,000.00'],
  [['进度款付80% 合同价1560万 做到60% 该收多少'], '¥7,488,000.00'],
  [['质保金3% 1560万 什么时候退'], '¥468,000.00'],
  // Without an area there is no sum to name.
  [['工程款拖欠了能不能停工'], '先书面催'],
  [['帮我估算一下造价'], '把**建筑面积'],
])('%j', (questions, ...said) => {
  let text = '';
  // Each question is merged into the text so far, so a follow-up that names just a new area keeps
  // its subject.
  for (const question of questions) text = inContext(question, text);
  const answer = answerTo({ kind: 'cost', text, own: questions.at(-1)! }).text;
  for (const words of said) expect(answer).toContain(words);
});
