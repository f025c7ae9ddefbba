import type { Questions } from '../question.ts';

/** These need findings and measurements, more than a sentence tells. */
export const pulmonary: Pick<Questions, 'calc_clinical_score' | 'calc_pft' | 'calc_ventilator'> = {
  calc_clinical_score: {
    kind: 'pulmonary',
    words: ['CURB-65', 'CAT', 'mMRC', 'BODE', 'Wells', 'SOFA', 'Light', '评分'],
    topic: '临床评分',
  },
  calc_pft: { kind: 'pulmonary', words: ['FEV1', 'FVC', '肺功能', '肺活量', '通气'] },
  calc_ventilator: {
    kind: 'pulmonary',
    words: ['呼吸机', 'PEEP', '潮气量', '频率', '通气模式'],
  },
};
