/*
 * Describes the solution for study-abroad agencies: an education agent does most of the work and a
 * finance agent handles the money. Three calculators are declared in full here, with their form
 * fields and the API path for each, and each slash command opens one of them by toolId. Quick
 * actions start workflows by workflowId instead. Scenarios mostly ask the education tutor
 * directly; the cost scenario goes through the full_abroad_plan workflow. All these links are
 * plain strings within one object, so an id has to change in every list that mentions it.
 */
import { makeAgent } from '../../service/agents.ts';
import {
  avoids,
  command,
  earns,
  field,
  optionalField,
  optionalSelect,
  quickAction,
  rule,
  scenario,
  select,
  step,
} from '../build.ts';
import type { SolutionDefinition } from '../records.ts';

/**
 * The 160x follows from 8 hours being 480 minutes, and 480 / 3 = 160. The study-cost tool
 * estimates one year, while full_abroad_plan budgets up to graduation, so their totals are not
 * comparable. In that workflow the plan step comes before the budget, because the costs depend on
 * the chosen country and schools. The scenario cost_estimate repeats the finance agent's role text
 * in agentRole, so rename both together. current_score is a text field because it accepts a level
 * as well as a score; target_score takes a number. The calculator type alone makes calculatorFirst
 * true, although localScripts is empty.
 */
export default {
  id: 'study-abroad-consulting',
  name: '留学咨询智能运营方案',
  icon: '✈️',
  color: '#06b6d4',
  tagline: '一个顾问服务 50 个学生 — 留学机构人效翻 5 倍',
  description:
    '面向国际教育和留学机构：留学规划、雅思托福等标化备考、院校申请与文书时间线、签证和面签、境外费用与资金安排。国内中小学、高考、考研、职业培训和医学继续教育，由教培机构经营方案负责，两者互补；主营境外申请的机构请选本方案。',
  entrepreneurPurpose: '同样 5 个顾问，签约学生从 200 人增到 1000 人，利润翻 5 倍',
  profitMetrics: ['选校方案 3 天→30 分钟', '顾问人效翻 5 倍', '签约转化率 30%→50%'],
  valueEquivalent: { humanHours: 8, kivMinutes: 3, acceleration: '160x' },
  localScripts: [],
  knowledgeCache: ['study_abroad_rules'],
  theme: { primary: '187 86% 53%', accent: '187 86% 53%' },
  enabledTabs: ['today', 'chat', 'tools', 'workflows', 'knowledge-graph'],

  shortName: '留学咨询',
  keywords: ['留学', '签证', '申请', '院校'],
  agents: [
    makeAgent(
      'education',
      8006,
      '留学规划顾问',
      '选校匹配、申请规划、考试备考、签证指导、心理测评',
    ),
    makeAgent('finance', 8002, '留学费用顾问', '留学费用预算、资金规划、税务影响分析'),
  ],

  tools: [
    {
      id: 'study-cost',
      type: 'calculator',
      name: '留学费用估算',
      icon: '💰',
      agent: 'education',
      apiPath: '/api/education/calc/study-cost',
      description: '按国家、城市和就读的学位，估出一年学费加生活费',
      fields: [
        select('country', '留学国家', [
          ['us', '美国'],
          ['uk', '英国'],
          ['au', '澳大利亚'],
          ['ca', '加拿大'],
          ['hk', '中国香港'],
          ['sg', '新加坡'],
          ['jp', '日本'],
          ['eu', '欧洲（其他）'],
        ]),
        select('degree', '学位类型', [
          ['bachelor', '本科'],
          ['master', '硕士'],
          ['phd', '博士'],
        ]),
        optionalSelect(
          'city_tier',
          '城市级别',
          [
            ['tier1', '一线城市（纽约/伦敦/悉尼）'],
            ['tier2', '二线城市'],
          ],
          { default: 'tier1' },
        ),
      ],
    },
    {
      id: 'score-convert',
      type: 'calculator',
      name: '考试分数换算',
      icon: '🔄',
      agent: 'education',
      apiPath: '/api/education/calc/score-convert',
      description: '托福、雅思、多邻国和 PTE 的分数，任选一种互相换算',
      fields: [
        select('exam_type', '当前考试', [
          ['ielts', 'IELTS 雅思'],
          ['toefl', 'TOEFL 托福'],
          ['det', 'DET 多邻国'],
          ['pte', 'PTE 学术'],
        ]),
        field('number', 'score', '当前分数'),
      ],
    },
    {
      id: 'prep-timeline',
      type: 'calculator',
      name: '备考时间规划',
      icon: '📅',
      agent: 'education',
      apiPath: '/api/education/calc/prep-timeline',
      description: '从现有水平到目标分数，算出要备考几周、每周怎么学',
      fields: [
        select('exam', '目标考试', [
          ['ielts', 'IELTS 雅思'],
          ['toefl', 'TOEFL 托福'],
          ['gre', 'GRE'],
          ['gmat', 'GMAT'],
        ]),
        field('text', 'current_score', '当前水平（分数或等级）'),
        field('number', 'target_score', '目标分数'),
        optionalField('number', 'hours_per_week', '每周可用学习时间（小时）', { default: 15 }),
      ],
    },
  ],

  workflows: [
    {
      id: 'school_matching',
      name: '智能选校',
      icon: '🏫',
      description: '按绩点、语言成绩和预算，把合适的院校分成冲刺、匹配、保底三档',
      mode: 'single',
      deliverable: '选校名单：冲刺、匹配、保底各 2-3 所，附录取概率和费用对比',
      successCriteria: [
        '每所学校列出截止日、学费和语言要求',
        '录取概率注明参照了哪些往届背景',
        '三档都有学校，每档 2-3 所',
      ],
      steps: [
        step('step1_school_matching', 'education.education_tutor', '智能选校匹配', {
          goal: '选出录取有把握、家里也付得起的学校',
          successCriteria: ['绩点按目标院校的算法换算过', '先修课和语言小分都达到专业要求'],
          profitImpact: earns('咨询当天就给名单，每 10 个家庭多签 1-2 个'),
        }),
      ],
      triggerPhrases: ['选校', '院校推荐', '冲刺保底'],
    },
    {
      id: 'exam_strategy',
      name: '考试备考规划',
      icon: '📝',
      description: '先测现有水平，再从申请截止日倒推，排好每周学习、模考和重考',
      mode: 'single',
      deliverable: '个人备考方案：每周计划、弱项专练、模考安排和要用的备考资料',
      successCriteria: [
        '首考排在申请截止日 2 个月以前',
        '每周时长不超过学生腾得出的时间',
        '留出一次重考和寄送成绩的时间',
      ],
      steps: [
        step('step1_exam_plan', 'education.education_tutor', '备考方案制定', {
          goal: '定出首考日期和听说读写的目标分',
          successCriteria: ['每个单项写明还差几分', '每两周安排一次全真模考'],
          profitImpact: earns('备考与申请一起签，每名学生多收 0.5-2 万'),
        }),
      ],
      triggerPhrases: ['雅思备考', '托福备考', '备考计划', '多久能考到'],
    },
    {
      id: 'application_plan',
      name: '申请全规划',
      icon: '📑',
      description: '从定校到出发，倒排文书、推荐信、网申、面试和签证的完成日期',
      mode: 'single',
      deliverable: '从选校到行前的申请时间线，含文书、推荐信、网申、面试和签证',
      successCriteria: [
        '各校截止时间都换算成北京时间',
        '文书初稿在截止日 6 周前写完',
        '每位推荐人都已答应，并知道提交日期',
      ],
      steps: [
        step('step1_application', 'education.education_tutor', '申请时间线规划', {
          goal: '排出每所学校要交什么、哪天交、谁来办',
          successCriteria: [
            '滚动录取的学校排在最前面提交',
            '成绩单、在读证明等要学校盖章的材料提早办',
          ],
          profitImpact: avoids('不错过截止日，每名学生避免 1-3 万退费纠纷'),
        }),
      ],
      triggerPhrases: ['申请规划', '申请时间线', '网申'],
    },
    {
      id: 'full_abroad_plan',
      name: '留学全方案（含费用）',
      icon: '📋',
      description: '先定院校和申请批次，再算清读到毕业要花多少、钱从哪里来',
      mode: 'sequential',
      deliverable: '留学全案报告：选校名单、申请时间线、费用预算和资金安排四部分',
      successCriteria: [
        '预算算到毕业，不只算第一年',
        '外币费用注明所用汇率和日期',
        '资金证明金额达到目的国的签证要求',
      ],
      steps: [
        step('plan', 'education.education_tutor', '选校与申请规划', {
          goal: '定下留学国家、院校名单和申请批次',
          successCriteria: ['预算以内至少有 3 所学校可选', '语言出分日赶得上申请批次'],
          profitImpact: earns('方案和费用一次讲清，每月多签 2-4 名学生'),
        }),
        step('budget', 'finance.tax_consultant', '费用预算与资金规划', {
          goal: '算清每年花多少、什么时候换汇付款',
          successCriteria: [
            '学费、住宿、保险和机票分项列出',
            '购汇超过每人每年 5 万美元的，备好录取和缴费通知',
            '另留 5%-10% 应付汇率和学费上涨',
          ],
          profitImpact: avoids('第二年的开支先算进去，避免中途缺 3-10 万'),
        }),
      ],
      triggerPhrases: ['留学方案', '留学费用', '出国读书'],
    },
    {
      id: 'visa_guide',
      name: '签证指导',
      icon: '🛂',
      description: '按目的国列出签证材料和递签日期，再用学生自己的情况练面签',
      mode: 'single',
      deliverable: '签证指导报告：材料清单、面签准备、办理时间线和常见问题答法',
      successCriteria: [
        '材料清单与签证机关的现行要求逐项对过',
        '存款的金额和存期都够，如英国须连续存满 28 天',
        '面签回答与申请文书说法一致',
      ],
      steps: [
        step('step1_visa', 'education.education_tutor', '签证申请指导', {
          goal: '备齐签证材料，找出可能被拒签的地方',
          successCriteria: [
            '姓名、护照号与录取文件完全相同',
            '休学、换专业或曾被拒签的，都写好说明',
          ],
          profitImpact: avoids('少一次拒签，就少退一笔 1-3 万的服务费'),
        }),
      ],
      triggerPhrases: ['签证', '面签', '资金证明'],
    },
  ],

  scenarios: [
    scenario('school_match', '智能选校', '🏫', {
      expert: 'education.education_tutor',
      prompt: '我能申请哪些学校？请按成绩、语言分数、目标国家和专业来选，缺什么先问我。',
      expectedOutcome: '三档院校名单 + 录取概率 + 费用对比',
      profitImpact: earns('名单当场给出，签约率高 5-10 个百分点'),
    }),
    scenario('exam_plan', '备考规划', '📝', {
      expert: 'education.education_tutor',
      prompt: '语言考试多久能考到目标分？请按现在的分数、目标分和考试日期排计划，缺什么先问我。',
      expectedOutcome: '能否考到的判断 + 每周计划 + 首考和重考日期',
      profitImpact: earns('讲清差几分再推荐课程，每人多报 0.5-2 万'),
    }),
    scenario('cost_estimate', '费用预算', '💰', {
      workflowId: 'full_abroad_plan',
      agentRole: '留学费用顾问',
      prompt: '出国读书一共要准备多少钱？请按国家、学制和住宿方式估算，缺什么先问我。',
      expectedOutcome: '全程总费用 + 分期付款表 + 资金证明金额',
      profitImpact: avoids('签约前就讲清总花费，每单避免退费 1-3 万'),
    }),
    scenario('visa_guide', '签证指导', '🛂', {
      expert: 'education.education_tutor',
      prompt: '签证怎么准备？请按目的国、录取情况和以前的签证记录来定，缺什么先问我。',
      expectedOutcome: '材料清单 + 资金证明要求 + 面签问答 + 递签时间',
      profitImpact: avoids('避免拒签、晚入学一年，保住 1-3 万服务费'),
    }),
  ],

  slashCommands: [
    command('/费用', '留学费用', '💰', { toolId: 'study-cost' }),
    command('/换算', '分数换算', '🔄', { toolId: 'score-convert' }),
    command('/备考', '备考规划', '📅', { toolId: 'prep-timeline' }),
  ],

  quickActions: [
    quickAction('quick-school-match', '快速选校', '🏫', '填绩点、语言成绩和预算，分三档列出院校', {
      workflowId: 'school_matching',
      cta: '立即匹配',
    }),
    quickAction('quick-cost-estimate', '费用估算', '💰', '选国家和学位，估出读到毕业要花多少', {
      workflowId: 'full_abroad_plan',
      cta: '估算费用',
    }),
    quickAction('quick-timeline', '申请时间线', '📅', '从最早的截止日倒推，排好文书和网申', {
      workflowId: 'application_plan',
      cta: '生成时间线',
    }),
    quickAction('quick-visa-checklist', '签证材料清单', '🛂', '按目的国列出要交的材料和存款要求', {
      workflowId: 'visa_guide',
      cta: '获取清单',
    }),
    quickAction('quick-exam-plan', '备考方案', '📝', '按目标分和考试日期，排好每周学什么', {
      workflowId: 'exam_strategy',
      cta: '生成方案',
    }),
    quickAction('quick-score-convert', '分数换算', '🔄', '看手上的成绩相当于雅思或托福几分', {
      workflowId: 'exam_strategy',
      cta: '立即换算',
    }),
  ],

  safetyRules: [
    rule(
      'passport-data-protection',
      '护照信息保护',
      '对话中出现护照号、签证号或身份证号',
      '遮盖显示，只有获授权的顾问能看到完整号码',
    ),
    rule(
      'deadline-miss-alert',
      '申请截止日预警',
      '距申请截止日 30 天以内，材料还不齐',
      '红色弹窗提醒顾问和学生，并标出缺的材料',
    ),
    rule(
      'financial-proof-check',
      '资金证明合规检查',
      '资金证明金额低于目的国的最低要求',
      '橙色预警，说明怎样补足资金证明',
    ),
    rule(
      'score-validity-guard',
      '成绩有效期校验',
      '递交申请时标化成绩已过期，如雅思、托福满 2 年',
      '红色预警，安排重考，并调整申请时间线',
    ),
    rule(
      'visa-rejection-risk',
      '拒签风险预警',
      '学生背景里有容易被拒签的因素',
      '橙色预警，逐条列出风险和应对办法',
    ),
    rule(
      'fee-overcharge-guard',
      '咨询费用透明化',
      '咨询费高出行业平均 50% 以上',
      '显示收费对比，让家长看到每项服务的价格',
    ),
  ],
} satisfies SolutionDefinition;
