/*
 * Describes three clinical calculators whose `inputs` are empty and whose flags are all null, so
 * no flag here is derived from an input. What remains is the wording of their results:
 * `resultRows` takes labels, code names and nested parts from these tables.
 */
import { calculator, code, range } from './define.ts';

/**
 * The order of `answers` matters: a result with both fields has `score` marked as asked, and
 * `interpretation` only when there is no score. The breakdown lists parts of several scores; rows
 * follow the keys in the data, so parts that a result lacks leave no empty rows.
 */
export const calc_clinical_score = calculator({
  title: '临床评分结果',
  inputs: {},
  flags: { score_type: null, params: null },
  result: {
    score: '评分结果',
    risk_level: code('风险等级', {
      low: '低',
      medium: '中',
      moderate: '中',
      high: '高',
      mild: '轻度',
      moderate_severe: '中重度',
      severe: '重度',
      very_severe: '极重度',
      exudate: '渗出液',
      transudate: '漏出液',
    }),
    interpretation: '解读',
    recommendations: '建议',
    breakdown: {
      label: '计算明细',
      parts: {
        respiration: '呼吸',
        coagulation: '凝血',
        liver: '肝脏',
        cardiovascular: '循环',
        cns: '神经',
        renal: '肾脏',
        bmi_score: 'BMI 得分',
        fev1_score: 'FEV1 得分',
        mmrc_score: 'mMRC 得分',
        walk_score: '步行得分',
        protein_ratio: '胸水/血清蛋白',
        ldh_ratio: '胸水/血清 LDH',
        pleural_ldh_gt_2_3_upper: '胸水 LDH 超过上限 2/3',
      },
    },
  },
  answers: ['score', 'interpretation'],
});

/**
 * `bd_response` is a record, so its rows carry its label as `partOf`: `{ positive: true }` reads
 * 支气管舒张试验, 舒张试验阳性, 是.
 */
export const calc_pft = calculator({
  title: '肺功能评估结果',
  inputs: {},
  flags: {
    fev1: null,
    fvc: null,
    fev1_percent: null,
    fvc_percent: null,
    dlco_percent: null,
    post_bd_fev1: null,
  },
  result: {
    pattern: code('类型', {
      obstructive: '阻塞性',
      restrictive: '限制性',
      mixed: '混合型',
      normal: '正常',
    }),
    gold_stage: 'GOLD 分级',
    dlco_grade: code('弥散功能', {
      normal: '正常',
      mild_reduction: '轻度下降',
      moderate_reduction: '中度下降',
      severe_reduction: '重度下降',
    }),
    bd_response: {
      label: '支气管舒张试验',
      parts: {
        positive: '舒张试验阳性',
        absolute_increase_ml: 'FEV1 增加（mL）',
        percent_increase: 'FEV1 增加（%）',
      },
    },
    interpretation: '解读',
    fev1_fvc_ratio: 'FEV1/FVC',
  },
  answers: ['interpretation'],
});

/**
 * `range` lets a list through: `[5, 8]` reads `5–8`. A list in a field without it gives no row.
 */
export const calc_ventilator = calculator({
  title: '呼吸机参数计算结果',
  inputs: {},
  flags: { height_cm: null, gender: null, diagnosis: null, target_vt: null },
  result: {
    ibw: '理想体重（kg）',
    tidal_volume: '潮气量（mL）',
    respiratory_rate_range: range('呼吸频率（次/分）'),
    peep_range: range('PEEP（cmH₂O）'),
    minute_ventilation_range: range('分钟通气量（L/分）'),
    diagnosis: '诊断',
    notes: '说明',
  },
  answers: ['tidal_volume'],
});
