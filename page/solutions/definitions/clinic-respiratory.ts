/*
 * Builds and exports one static definition object for a health-consultation solution, and does no
 * calculation or request handling of its own. Small helpers stamp out workflow steps, while the
 * imported builders shape the agents, tool form fields and shortcut buttons. The agent key
 * 'pulmonary' ties the parts together: both agent entries, the three calculators and the
 * helper-built steps carry it. Control is described through string ids, since a slash command or
 * quick action names a workflow by its id, and that workflow lists its steps in reading order. The
 * helpers are const arrow functions, so they must stay above the object that calls them while the
 * module loads.
 */
import { makeAgent } from '../../service/agents.ts';
import { field, quickAction, select } from '../build.ts';
import type { SolutionDefinition } from '../records.ts';

/**
 * Makes a workflow step handled by the 'general_physician' expert of the 'pulmonary' agent, so
 * call sites supply just the label and description. The const assertion keeps both fixed values as
 * literal types instead of widening them to string, which matters wherever the checked type
 * accepts a limited set of names; label and description remain ordinary strings. Each call returns
 * a new object, so steps share no state. For example, the first triage step becomes agent
 * 'pulmonary', expert 'general_physician', label '症状信息采集' plus its description. Changing the agent
 * key here must go together with the agents list, the tools and the other helper.
 */
const byDoctor = (label: string, description: string) =>
  ({ agent: 'pulmonary', expert: 'general_physician', label, description }) as const;

/**
 * Differs from the physician helper in the expert value alone; the agent key is the same, so the
 * expert field is what tells the two roles apart. Nutrition, weight and fitness workflows are
 * built entirely from it. The exercise prescription mixes both: two physician steps settle medical
 * history and a safe intensity first, then two coach steps choose exercises and write the plan, so
 * reordering them would plan training before its limits are known. Steps marked 'hitl' are written
 * out by hand because they wait on a person and carry no agent or expert, which either helper
 * would add.
 */
const byCoach = (label: string, description: string) =>
  ({ agent: 'pulmonary', expert: 'health_coach', label, description }) as const;

/**
 * The satisfies clause at the end checks this object against SolutionDefinition while keeping its
 * own narrower inferred type. Ids are repeated by hand, so renaming a workflow means editing its
 * references too: 'health_report_review' is named by both '/体检' and the 'report-review' action.
 * Likewise, each calculator's localScript also appears in localScripts. The acceleration text is
 * not computed: 2 human hours are 120 minutes, and 120 / 5 gives '24x', so change the three
 * together. Activity factors are string option values such as '1.375'. In case_practice the
 * person's answer precedes the critique, which needs that answer to compare with the guidelines.
 */
export default {
  id: 'clinic-respiratory',
  name: '健康顾问 AI 助理',
  icon: '❤️',
  color: '#16a34a',
  tagline: '你的私人健康顾问——就医咨询、营养指导、健身训练、身体保健，一站全覆盖',
  description:
    '像公司有常年法律顾问，你也有一位随时能问的健康顾问：判断症状轻重、看懂体检报告，要一份营养方案不必付面诊费，练一套动作不必请私教。医生、营养师、健身教练和护士还可以用它进修：练病例、跟上新指南、查出自己的薄弱处。',
  entrepreneurPurpose: '双轨健康顾问：每个人的私人健康参谋 × 每个从业者的专业进修伙伴',
  profitMetrics: [
    '就医咨询：避免不必要急诊就医 1-3 次/年，节省时间和费用',
    '营养指导：替代营养师面诊（¥500-2000/次），AI 按需获取个性化方案',
    '健身计划：AI 私教替代线下私教（¥300-500/节），高频低成本',
    '专业自训：替代专业书籍/继教课程，及时获取最新循证证据和案例演练',
  ],
  valueEquivalent: { humanHours: 2, kivMinutes: 5, acceleration: '24x' },
  localScripts: ['calc_bmr', 'calc_bmi', 'calc_heart_rate_zone', 'calc_clinical_score'],
  knowledgeCache: [
    'nutrition_guidelines',
    'fitness_guidelines',
    'common_symptoms',
    'clinical_guidelines',
  ],
  theme: { primary: '142 71% 45%', accent: '142 71% 45%', sidebarBg: '142 30% 8%' },
  enabledTabs: ['chat', 'tools', 'workflows', 'dashboard'],
  onboarding: {
    questions: [
      {
        key: 'user_track',
        label: '你使用健康顾问 AI 的主要目的是',
        options: [
          '个人健康管理（就医咨询/营养/健身/体检解读）',
          '专业自训（我是健康从业者，用于学习和提升）',
          '两者都有',
        ],
      },
      {
        key: 'professional_type',
        label: '（专业人员）你的职业方向',
        options: [
          '全科/社区医生',
          '注册营养师/营养咨询师',
          '健身教练/运动康复师',
          '护士/健康管理师',
          '其他健康保健从业者',
        ],
        showIf: 'user_track != 个人健康管理',
      },
      {
        key: 'health_goal',
        label: '（个人用户）最想解决的健康问题',
        options: [
          '就医咨询（症状/体检解读）',
          '体重管理（减脂/增肌）',
          '营养改善',
          '健身训练',
          '综合健康管理',
        ],
        showIf: 'user_track != 专业自训',
      },
    ],
  },

  shortName: '呼吸专科',
  keywords: ['医疗', '肺科', '呼吸', '门诊', '医生'],
  agents: [
    makeAgent(
      'pulmonary',
      8005,
      '全科健康顾问医生',
      '症状评估 / 就医咨询 / 体检解读 / 慢病保健 / 临床案例',
    ),
    makeAgent(
      'pulmonary',
      8005,
      'AI 健康教练',
      '营养指导 / 膳食方案 / 健身计划 / 运动处方 / 体能训练',
    ),
  ],

  tools: [
    {
      id: 'bmi-calc',
      type: 'calculator',
      name: 'BMI & 体重分析',
      icon: '⚖️',
      agent: 'pulmonary',
      apiPath: '/api/pulmonary/calc/bmi',
      localScript: 'calc_bmi',
      description: '算出 BMI、理想体重范围和合适的目标体重',
      fields: [
        field('number', 'height', '身高（cm）'),
        field('number', 'weight', '体重（kg）'),
        field('number', 'age', '年龄'),
        select('gender', '性别', [
          ['male', '男'],
          ['female', '女'],
        ]),
      ],
    },
    {
      id: 'bmr-calc',
      type: 'calculator',
      name: '每日热量需求',
      icon: '🔥',
      agent: 'pulmonary',
      apiPath: '/api/pulmonary/calc/bmr',
      localScript: 'calc_bmr',
      description: '按基础代谢和活动量，算出减重、维持或增肌每天的热量',
      fields: [
        field('number', 'height', '身高（cm）'),
        field('number', 'weight', '体重（kg）'),
        field('number', 'age', '年龄'),
        select('gender', '性别', [
          ['male', '男'],
          ['female', '女'],
        ]),
        select('activity', '活动量', [
          ['1.2', '久坐（少运动）'],
          ['1.375', '轻度活动（1-3次/周）'],
          ['1.55', '中度活动（3-5次/周）'],
          ['1.725', '高强度（6-7次/周）'],
        ]),
        select('goal', '目标', [
          ['lose', '减重（-500kcal/日）'],
          ['maintain', '维持体重'],
          ['gain', '增肌（+300kcal/日）'],
        ]),
      ],
    },
    {
      id: 'heart-rate-zone',
      type: 'calculator',
      name: '运动心率区间',
      icon: '💓',
      agent: 'pulmonary',
      apiPath: '/api/pulmonary/calc/heart-rate-zone',
      localScript: 'calc_heart_rate_zone',
      description: '算出燃脂、有氧和无氧三个区间的目标心率',
      fields: [
        field('number', 'age', '年龄'),
        field('number', 'resting_hr', '静息心率（次/分）'),
        select('condition', '心脏病史', [
          ['no', '无'],
          ['yes', '有（保守区间）'],
        ]),
      ],
    },
  ],

  workflows: [
    {
      id: 'symptom_triage',
      name: '症状初步评估',
      description: '问清症状→排查危急信号→判断轻重→推荐科室→就医前怎么办',
      steps: [
        byDoctor('症状信息采集', '哪里不舒服、多久了、是否发热，以及慢性病、用药和过敏史'),
        byDoctor('危急信号排查', '胸痛、喘不上气、一侧手脚无力、意识不清，有一项就立即拨打 120'),
        byDoctor('严重程度分级', '🟢 在家观察、🟡 尽快看医生、🔴 马上去急诊'),
        byDoctor('科室推荐', '该挂哪个科；拿不准时先挂全科'),
        byDoctor('就医前建议', '等候期间怎么缓解、哪些药先别吃、加重到什么程度要马上去'),
      ],
    },
    {
      id: 'visit_preparation',
      name: '就医准备清单',
      description: '确认医院和科室→列出要带的东西→了解检查要求→练习怎么对医生说',
      steps: [
        byDoctor('确认就诊信息', '哪家医院、哪个科，初诊还是复诊，想解决什么问题'),
        byDoctor('生成准备清单', '身份证、医保码、以往病历和片子，正在吃的药连盒带上'),
        byDoctor('检查项目告知', '哪些检查要空腹或憋尿；怀孕、装有起搏器要提前说'),
        byDoctor('问诊表达技巧', '先说最难受的地方、持续多久、用过什么药，再问写好的 3 个问题'),
      ],
    },
    {
      id: 'health_report_review',
      name: '体检报告解读',
      description: '填写年龄和病史→逐项看异常指标→评估风险→怎么改善→要不要去医院',
      steps: [
        byDoctor('基本信息录入', '年龄、性别、慢性病和用药，最好附上往年的报告'),
        byDoctor('异常指标逐项解读', '每个带箭头的指标说明什么、偏离多少、与去年相比升还是降'),
        byDoctor('健康风险评估', '把血压、血糖、血脂、尿酸和肝功能放在一起看'),
        byDoctor('改善建议', '饮食、运动和烟酒各改哪一件事，几个月后复查哪几项'),
        byDoctor('是否需要就医', '结节、占位等结果要挂哪个科、多久内去、带哪些片子'),
      ],
    },
    {
      id: 'nutrition_consultation',
      name: '个性化营养指导',
      description: '回顾饮食→分析营养素→定目标→排一周三餐→外卖和聚餐怎么吃',
      steps: [
        byCoach('饮食习惯评估', '最近 3 天吃喝了什么，外卖、夜宵、饮料和酒都算'),
        byCoach('营养素摄入分析', '热量、蛋白质、膳食纤维和盐，与膳食指南的推荐量比较'),
        byCoach('目标设定', '选一两个做得到的目标，例如每天吃盐不超过 5 克'),
        byCoach('个性化膳食方案', '按口味、过敏、慢性病和做饭条件，排出一周三餐和分量'),
        byCoach('实践技巧', '外卖怎么点、营养成分表看哪几行、聚餐先吃什么'),
      ],
    },
    {
      id: 'weight_management',
      name: '体重管理方案',
      description: '算每日消耗→看体脂和腰围→定目标体重→安排热量→换掉高热量食物',
      steps: [
        byCoach('BMR & 热量需求', '按身高、体重、年龄和活动量，算出每天消耗多少千卡'),
        byCoach('体成分评估', 'BMI、体脂率和腰围一起看；男性腰围 90 cm、女性 85 cm 起属中心型肥胖'),
        byCoach('健康目标设定', '先减掉现有体重的 5%，每周 0.5 公斤左右'),
        byCoach('热量方案设计', '每天少吃约 500 千卡，但总量不低于基础代谢，蛋白质要吃够'),
        byCoach('食物替换清单', '奶茶换无糖茶、油炸改清蒸、米饭掺杂粮，标出各少多少热量'),
      ],
    },
    {
      id: 'fitness_assessment',
      name: '体能评估与健身计划',
      description: '测体能→定目标→排查运动禁忌→排训练计划→纠正常见动作错误',
      steps: [
        byCoach('运动能力评估', '静息心率、快走能坚持多久、俯卧撑和深蹲各能做几个'),
        byCoach('目标确认', '减脂、增肌还是跑完 5 公里，每周能练几天，家里有什么器材'),
        byCoach('运动禁忌排查', '运动时胸痛或晕倒过、近期手术、关节损伤、怀孕，先问过医生再练'),
        byCoach('训练计划生成', '4 周安排，写明动作、组数、次数、休息和每周加多少'),
        byCoach('常见错误纠正', '深蹲膝盖内扣、硬拉弓背、平板支撑塌腰，各教一个自查办法'),
      ],
    },
    {
      id: 'exercise_prescription',
      name: '运动处方（慢病/康复）',
      description: '核对病史和用药→定安全强度→选适合的运动→写 FITT 处方→本人确认',
      steps: [
        byDoctor('病史和用药核查', '近期血压、血糖和心电图；降心率的药、胰岛素会影响运动安排'),
        byDoctor('安全运动强度', '心率上限、还能说整句话的程度，以及出现什么症状必须停'),
        byCoach('慢病运动推荐', '高血压、糖尿病、慢阻肺和膝关节炎，各适合什么、避开什么'),
        byCoach('FITT 运动处方', '频率、强度、时间和类型，例如每周 5 天、每次快走 30 分钟'),
        {
          label: '用户确认',
          description: '本人确认做得到；有心脏病或刚做过手术的，先给主治医生看',
          mode: 'hitl',
        },
      ],
    },
    {
      id: 'wellness_assessment',
      name: '健康风险筛查',
      description: '问生活方式→算心血管风险→查代谢综合征→列癌症筛查项目→排出先改什么',
      steps: [
        byDoctor('生活方式问卷', '每天抽几支烟、抽了几年，饮酒、睡眠、运动和家族病史'),
        byDoctor('心血管风险', '按年龄、血压、胆固醇、糖尿病和吸烟，估算 10 年内的发病风险'),
        byDoctor('代谢综合征', '腰围、血压、血糖、甘油三酯和高密度脂蛋白，看有几项异常'),
        byDoctor('癌症筛查建议', '按年龄、性别、吸烟和家族史，说明要不要做低剂量 CT、肠镜等'),
        byDoctor('改善优先级', '挑出最该先改的 3 件事，写明做法和复查时间'),
      ],
    },
    {
      id: 'knowledge_update',
      name: '专业知识更新',
      description: '选主题→讲解指南要点→对比新旧推荐→落到日常工作',
      steps: [
        byDoctor('主题选择', '选一个病种或技术，例如慢阻肺评估、成人减重、孕期营养'),
        byDoctor('核心要点讲解', '最新指南的推荐意见、证据等级和出处'),
        byDoctor('知识更新对比', '新旧指南并排，标出诊断界值、用药次序和随访间隔的变化'),
        byDoctor('实践应用建议', '门诊、膳食指导或训练课里，从哪一步开始改'),
      ],
    },
    {
      id: 'case_practice',
      name: '专业案例演练',
      description: '选场景→看病例→自己作答→对照指南点评→补上盲区',
      steps: [
        byDoctor('场景设定', '选职业、病种和难度，例如社区门诊的慢性咳嗽'),
        byDoctor('案例情景呈现', '先给主诉和现病史；体征和检查结果要自己问才给'),
        {
          label: '从业者独立作答',
          description: '写出初步判断、还要查什么、怎么处理，交卷前没有提示',
          mode: 'hitl',
        },
        byDoctor('AI 循证点评', '逐条对照指南，指出漏问的病史、漏掉的危险信号和多余的检查'),
        byDoctor('盲区针对补充', '就答错的地方再练两题，附该读的指南章节'),
      ],
    },
    {
      id: 'skill_gap_assessment',
      name: '专业技能查缺',
      description: '确认职业方向→逐项自评→测出知识盲区→排学习顺序',
      steps: [
        byDoctor('职业方向确认', '全科医生、营养师、康复师还是护士，做了几年，服务哪类人群'),
        byDoctor('核心能力自评', '照岗位能力清单逐项打分，每项再答一道题'),
        byDoctor('知识盲区诊断', '找出自评高、答题却错的项目，按对患者的风险排序'),
        byDoctor('学习路径推荐', '3 个月内先读哪份指南、练哪类病例、上哪门继续教育课'),
      ],
    },
  ],

  slashCommands: [
    { command: '/症状', label: '症状咨询', workflowId: 'symptom_triage' },
    { command: '/体检', label: '体检解读', workflowId: 'health_report_review' },
    { command: '/营养', label: '营养方案', workflowId: 'nutrition_consultation' },
    { command: '/减肥', label: '体重管理', workflowId: 'weight_management' },
    { command: '/健身', label: '健身计划', workflowId: 'fitness_assessment' },
    { command: '/风险', label: '健康风险', workflowId: 'wellness_assessment' },
    { command: '/指南', label: '知识更新', workflowId: 'knowledge_update' },
    { command: '/案例', label: '案例演练', workflowId: 'case_practice' },
    { command: '/查缺', label: '技能查缺', workflowId: 'skill_gap_assessment' },
  ],

  quickActions: [
    quickAction('symptom-check', '症状咨询', '🩺', '说出哪里不舒服，判断该观察、看门诊还是去急诊', {
      workflowId: 'symptom_triage',
    }),
    quickAction('nutrition-plan', '营养方案', '🥗', '按口味和身体状况，排出一周三餐', {
      workflowId: 'nutrition_consultation',
    }),
    quickAction('fitness-plan', '健身计划', '🏃', '说明目标和能练的天数，得到 4 周训练安排', {
      workflowId: 'fitness_assessment',
    }),
    quickAction('report-review', '体检解读', '📋', '填入体检结果，弄清每个带箭头的指标', {
      workflowId: 'health_report_review',
    }),
    quickAction('visit-prep', '就医准备', '🏥', '列出看病要带的东西和要问医生的话', {
      workflowId: 'visit_preparation',
    }),
    quickAction(
      'case-practice',
      '案例演练',
      '🎯',
      '（专业人员）自己处理一个病例，再看对照指南的点评',
      {
        workflowId: 'case_practice',
      },
    ),
    quickAction(
      'knowledge-update',
      '知识更新',
      '📚',
      '（专业人员）看新指南改了什么、工作中怎么用',
      {
        workflowId: 'knowledge_update',
      },
    ),
    quickAction(
      'skill-check',
      '技能查缺',
      '🔍',
      '（专业人员）测出知识盲区，排好 3 个月的学习顺序',
      {
        workflowId: 'skill_gap_assessment',
      },
    ),
  ],

  safetyRules: [
    {
      id: 'emergency-alert',
      label: '急症预警',
      level: 'critical',
      description: '出现胸痛、呼吸困难、意识不清等危急症状，立即提示拨打 120',
    },
    {
      id: 'no-prescription',
      label: '不开处方',
      level: 'hard',
      description: '拒绝开处方药；非处方药只说明用途和注意事项',
    },
    {
      id: 'pediatric-conservative',
      label: '儿童保守',
      level: 'hard',
      description: '未满 14 岁按更保守的标准判断，拿不准就建议就医',
    },
    {
      id: 'pregnancy-flag',
      label: '孕期警示',
      level: 'hard',
      description: '孕期标出饮食和症状上的禁忌，并建议咨询产科医生',
    },
    {
      id: 'fitness-contraindication',
      label: '运动禁忌',
      level: 'medium',
      description: '有心脏病或近期做过手术的，先提醒哪些运动不能做',
    },
    {
      id: 'professional-scope',
      label: '专业边界',
      level: 'medium',
      description: '从业者自训的内容只供学习，实际方案由从业者本人负责',
    },
    {
      id: 'ai-disclaimer',
      label: 'AI 免责声明',
      level: 'info',
      description: 'AI 建议仅供参考，诊断和治疗以医生意见为准',
    },
  ],
} satisfies SolutionDefinition;
