/*
 * Describes three calculators for clinicians as data: their names, the script each one runs, and
 * the fields it asks for. Small helpers build the fields that recur, and a table holds the
 * questions of each score. The lung function and ventilator tools have a fixed list of fields,
 * whereas the clinical score computes its list from what has been entered, so that one tool can
 * serve seven scores.
 */
import { field, optionalField, optionalSelect, select } from '#page/solutions/build.ts';
import type { ToolField } from '#page/solutions/records.ts';
import type { Tool } from './tool.ts';

/** An empty text counts as no. */
const yesNo = (key: string, label: string): ToolField =>
  optionalSelect(key, label, [
    ['', '否'],
    ['yes', '是'],
  ]);

/**
 * Each choice is a pair of value and label, here the same text twice, such as ['3', '3']. The
 * written type is needed because map would otherwise infer string[][]. The eight CAT questions
 * share this one array, so it must not be changed in place.
 */
const POINTS: [string, string][] = ['0', '1', '2', '3', '4', '5'].map((points) => [points, points]);
const points = (key: string, label: string): ToolField => select(key, label, POINTS);

/**
 * The key is left open because two scores ask this question under different names: 'grade' when it
 * stands alone, 'mmrc_grade' as one part of BODE. The chosen value is the grade as a text, '0' to
 * '4'.
 */
const mmrc = (key: string): ToolField =>
  select(key, 'mMRC 分级', [
    ['0', '0 级：剧烈运动时气促'],
    ['1', '1 级：快走或上坡时气促'],
    ['2', '2 级：比同龄人走得慢'],
    ['3', '3 级：走 100 米要停下'],
    ['4', '4 级：穿衣时也气促'],
  ]);

/** What each score asks for. */
const SCORE_ITEMS: Record<string, ToolField[]> = {
  curb65: [
    yesNo('confusion', '意识模糊'),
    yesNo('urea', '尿素 >7 mmol/L'),
    yesNo('respiratory_rate', '呼吸 ≥30 次/分'),
    yesNo('blood_pressure', '血压 <90 或 ≤60 mmHg'),
    yesNo('age', '年龄 ≥65 岁'),
  ],
  cat: [
    points('cough', '咳嗽（0-5）'),
    points('phlegm', '咳痰（0-5）'),
    points('chest_tightness', '胸闷（0-5）'),
    points('breathlessness', '上坡气促（0-5）'),
    points('activity_limit', '家务受限（0-5）'),
    points('confidence_leaving', '外出没有信心（0-5）'),
    points('sleep', '睡眠不好（0-5）'),
    points('energy', '没有精力（0-5）'),
  ],
  mmrc: [mmrc('grade')],
  bode: [
    field('number', 'bmi', 'BMI（kg/m²）'),
    field('number', 'fev1_percent', 'FEV1 占预计值（%）'),
    mmrc('mmrc_grade'),
    field('number', 'walk_distance_6min', '6 分钟步行（米）'),
  ],
  wells_pe: [
    yesNo('dvt_symptoms', '有 DVT 症状体征'),
    yesNo('pe_most_likely', 'PE 比其他诊断更可能'),
    yesNo('heart_rate_gt100', '心率 >100 次/分'),
    yesNo('immobilization_surgery', '近 4 周制动或手术'),
    yesNo('previous_dvt_pe', '曾有 DVT 或 PE'),
    yesNo('hemoptysis', '咯血'),
    yesNo('malignancy', '恶性肿瘤'),
  ],
  sofa: [
    field('number', 'pao2_fio2', '氧合指数（mmHg）'),
    yesNo('mechanical_ventilation', '机械通气'),
    field('number', 'platelets', '血小板（×10⁹/L）'),
    field('number', 'bilirubin', '胆红素（mg/dL）', { placeholder: 'μmol/L ÷ 17.1' }),
    field('number', 'map', '平均动脉压（mmHg）'),
    select('vasopressors', '升压药（μg/kg/min）', [
      ['none', '未用'],
      ['low_dopamine', '多巴胺 ≤5'],
      ['dobutamine', '多巴酚丁胺'],
      ['high_dopamine', '多巴胺 >5'],
      ['very_high_dopamine', '多巴胺 >15'],
      ['epinephrine', '肾上腺素 ≤0.1'],
      ['high_epinephrine', '肾上腺素 >0.1'],
      ['norepinephrine', '去甲肾上腺素 ≤0.1'],
      ['high_norepinephrine', '去甲肾上腺素 >0.1'],
    ]),
    field('number', 'gcs', 'GCS（3-15）'),
    field('number', 'creatinine', '肌酐（mg/dL）', { placeholder: 'μmol/L ÷ 88.4' }),
  ],
  light: [
    field('number', 'pleural_protein', '胸水蛋白（g/L）'),
    field('number', 'serum_protein', '血清蛋白（g/L）'),
    field('number', 'pleural_ldh', '胸水 LDH（U/L）'),
    field('number', 'serum_ldh', '血清 LDH（U/L）'),
    field('number', 'serum_ldh_upper_normal', '血清 LDH 上限（U/L）', { default: 200 }),
  ],
};

/**
 * The values must match the keys of SCORE_ITEMS exactly. That table is typed by plain string, so
 * the compiler won't notice a choice that has no questions.
 */
const SCORE = select('score_type', '评分', [
  ['curb65', 'CURB-65 肺炎严重度'],
  ['cat', 'CAT 慢阻肺症状'],
  ['mmrc', 'mMRC 呼吸困难'],
  ['bode', 'BODE 慢阻肺预后'],
  ['wells_pe', 'Wells 肺栓塞'],
  ['sofa', 'SOFA 器官衰竭'],
  ['light', 'Light 胸水性质'],
]);

/** For practitioners; this machine alone answers them. */
export const CLINICAL_TOOLS: Tool[] = [
  {
    id: 'clinical-score',
    type: 'calculator',
    name: '临床评分',
    icon: '🩺',
    agent: 'pulmonary',
    localScript: 'calc_clinical_score',
    description: '（专业人员）七种呼吸与重症评分，给出分层和处理建议',
    // Before a choice is made, 'curb65' stands in, which is also the first option of SCORE: the
    // form opens with the choice and five yes-or-no questions. Choosing 'bode' gives the choice
    // and four fields, 'mmrc' the choice and one. SCORE stays in front throughout, so that the
    // user can switch again, and a value without an entry in the table leaves SCORE alone instead
    // of failing on the spread.
    fields: ({ score_type = 'curb65' }) => [SCORE, ...(SCORE_ITEMS[score_type] ?? [])],
  },
  {
    id: 'lung-function',
    type: 'calculator',
    name: '肺功能判读',
    icon: '🫁',
    agent: 'pulmonary',
    localScript: 'calc_pft',
    description: '（专业人员）由肺功能报告判断通气类型、GOLD 分级和舒张反应',
    fields: [
      field('number', 'fev1', 'FEV1（L）'),
      field('number', 'fvc', 'FVC（L）'),
      field('number', 'fvc_percent', 'FVC 占预计值（%）'),
      optionalField('number', 'fev1_percent', 'FEV1 占预计值（%）'),
      optionalField('number', 'dlco_percent', 'DLCO 占预计值（%）'),
      optionalField('number', 'post_bd_fev1', '舒张后 FEV1（L）'),
    ],
  },
  {
    id: 'ventilator',
    type: 'calculator',
    name: '呼吸机初始参数',
    icon: '🌬️',
    agent: 'pulmonary',
    localScript: 'calc_ventilator',
    description: '（专业人员）按身高算理想体重，给出潮气量、频率和 PEEP',
    fields: [
      field('number', 'height_cm', '身高（cm）'),
      select('gender', '性别', [
        ['male', '男'],
        ['female', '女'],
      ]),
      select('diagnosis', '诊断', [
        ['其他', '其他'],
        ['ARDS', 'ARDS'],
      ]),
      optionalField('number', 'target_vt', '目标潮气量（mL/kg）', { placeholder: '按诊断' }),
    ],
  },
];
