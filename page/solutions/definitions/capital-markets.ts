/*
 * Describes, as plain data, a service for companies going public, merging, reporting to the market
 * or raising further capital. Tools are single forms or uploads, each tied to an agent and an API
 * path; workflows split a larger job into steps done by finance, legal and investment experts.
 * Slash commands mostly open tools, while quick actions start workflows, so the same subject can
 * be reached in two ways. Scenarios hand a ready-made prompt either to a workflow, together with
 * an agent's title, or directly to one expert. All of these links are ids written as strings.
 */
import { makeAgent } from '../../service/agents.ts';
import {
  avoids,
  command,
  earns,
  field,
  optionalField,
  quickAction,
  rule,
  saves,
  scenario,
  select,
  step,
} from '../build.ts';
import type { SolutionDefinition } from '../records.ts';

/**
 * Several agents share an id: 'finance' occurs three times and 'legal' twice, so position or title
 * tells them apart, and a lookup by id finds the first. Step ids are unique within one workflow at
 * most; 'report_gen' occurs in two. Tool ids use hyphens and workflow ids underscores:
 * 'refinancing-design' is the form, 'refinancing_design' the workflow, and they can't be swapped.
 * Each of the twelve workflows has its own quick action. Limits repeated in workflows and safety
 * rules, such as two trading days for disclosure or a 10% price deviation, must be changed in
 * both.
 */
export default {
  id: 'capital-markets',
  name: '资本市场服务解决方案',
  icon: '🏛️',
  color: '#b45309',
  tagline: '一个方案覆盖上市公司全生命周期 — IPO辅导、并购重组、持续信披、再融资',
  description:
    '从辅导备案做到上市之后：IPO 申报、并购重组、定期报告和临时公告，再到定增、可转债等再融资。面向拟上市企业、上市公司董办、PE/VC 机构和投行项目组，由财务、法律、投资三类专家分头做尽调、估值和文件初稿；签字盖章仍归持牌机构。',
  entrepreneurPurpose:
    '让同一个 FA 团队同时服务 5 倍项目 — IPO 辅导从 3 个月变 3 周，并购尽调从 6 周变 1 周',
  profitMetrics: [
    'IPO 合规诊断 3 天→2 小时，单项目节省分析师 20 人天',
    '并购 IM 起草 3 周→3 天，FA 可同时承接 3 倍项目',
    '上市后季报信披 2 天→4 小时，董秘从内容生产者变为审核者',
  ],
  valueEquivalent: { humanHours: 480, kivMinutes: 200, acceleration: '12x' },
  localScripts: ['calc_iit', 'calc_vat', 'calc_litigation_fee'],
  knowledgeCache: [
    'ipo_conditions',
    'ma_regulations',
    'disclosure_rules',
    'securities_law',
    'valuation_methods',
  ],
  theme: { primary: '35 80% 35%', accent: '35 80% 45%', sidebarBg: '35 15% 7%' },
  enabledTabs: [
    'today',
    'ipo-prep',
    'business-plan',
    'contracts',
    'legal-docs',
    'research',
    'macro',
    'documents',
    'tools',
    'chat',
    'workflows',
    'tasks',
    'dashboard',
    'roi',
    'knowledge-graph',
  ],
  onboarding: {
    questions: [
      {
        key: 'client_type',
        label: '主要服务对象',
        options: [
          'Pre-IPO 企业',
          '已上市公司（董秘/证代）',
          'PE/VC 机构',
          'M&A 财务顾问（FA）',
          '投行 IPO 项目组',
        ],
      },
      {
        key: 'primary_service',
        label: '核心业务',
        options: [
          'IPO 上市辅导',
          '并购重组顾问',
          '上市后合规服务',
          '再融资方案',
          '综合资本市场服务',
        ],
      },
      {
        key: 'deal_size',
        label: '典型项目规模',
        options: ['< 1 亿', '1–10 亿', '10–100 亿', '> 100 亿'],
      },
    ],
  },

  agents: [
    makeAgent('finance', 8002, 'IPO 顾问', 'IPO 辅导 / 板块适配评估 / 合规诊断 / 再融资方案设计'),
    makeAgent(
      'finance',
      8002,
      '财务尽调专家',
      '财务尽调 / 合并报表 / 估值建模 / LBO/DCF / 信披报告生成',
    ),
    makeAgent('finance', 8002, '税务顾问', '股权税务 / VIE 重组税务 / 并购税务规划'),
    makeAgent('legal', 8003, '资本市场律师', '法律尽调 / 合规审查 / 法律意见书 / 监管申报'),
    makeAgent('legal', 8003, '并购合同专家', '并购协议 / 对赌 / 锁定期 / 信披文件审查'),
    makeAgent('invest', 8011, '投资分析师', '估值建模 / 行业对标 / 标的筛选 / 宏观信号'),
  ],

  tools: [
    {
      id: 'ipo-board-match',
      type: 'calculator',
      name: 'IPO 板块适配评估',
      icon: '📊',
      agent: 'finance',
      apiPath: '/api/finance/ipo/board-match',
      description:
        '填入近三年营收、净利润和预计市值，与各板块的上市标准逐条对照，给出推荐板块和差距（3 天→2 小时）',
      fields: [
        field('text', 'revenue_3y', '近三年营业收入（万元，逗号分隔）', {
          array: true,
          arraySeparator: ',',
        }),
        field('text', 'net_profit_3y', '近三年净利润（万元，逗号分隔）', {
          array: true,
          arraySeparator: ',',
        }),
        field('currency', 'market_cap_estimate', '预计市值（万元）'),
        field('number', 'founded_years', '成立年限'),
        field('text', 'industry', '行业'),
        select('has_rd', '是否高新/科技企业', [
          ['yes', '是'],
          ['no', '否'],
        ]),
      ],
    },
    {
      id: 'ipo-compliance-check',
      type: 'document-ai',
      name: 'IPO 合规诊断',
      icon: '🔍',
      agent: 'finance',
      apiPath: '/api/finance/ipo/compliance-check',
      description:
        '上传审计报告、公司章程和股东名册，按目标板块的要求查股权、财务和税务问题，列出整改清单（3 天→2 小时）',
      acceptTypes: ['.pdf', '.docx', '.xlsx'],
      fields: [
        select('target_board', '目标上市板块', [
          ['main', '主板'],
          ['chinext', '创业板'],
          ['star', '科创板'],
          ['bse', '北交所'],
          ['hk', '港交所'],
        ]),
      ],
    },
    {
      id: 'valuation-model',
      type: 'calculator',
      name: '并购估值计算',
      icon: '💰',
      agent: 'invest',
      apiPath: '/api/invest/valuation',
      description: '按现金流折现、EV/EBITDA 倍数或可比公司法计算标的价值，给出区间和影响最大的假设',
      fields: [
        select('method', '估值方法', [
          ['dcf', 'DCF 现金流折现'],
          ['ebitda', 'EV/EBITDA 倍数法'],
          ['comparable', '可比公司法'],
        ]),
        field('currency', 'ebitda', 'EBITDA（万元）'),
        field('currency', 'revenue', '营业收入（万元）'),
        field('currency', 'net_profit', '净利润（万元）'),
        field('text', 'industry', '所属行业'),
        field('number', 'growth_rate', '预期增速（%）'),
        optionalField('number', 'wacc', 'WACC 折现率（%，DCF用）', { default: 12 }),
      ],
    },
    {
      id: 'bp-writer',
      type: 'document-ai',
      name: '融资 BP 写作',
      icon: '🚀',
      agent: 'finance',
      apiPath: '/api/finance/bp/plans',
      description:
        '选定轮次和融资金额，写出 7 章或 14 章的商业计划书初稿，缺少的数据留空并列成清单（3 周→2 天）',
      fields: [
        select('round', '融资轮次', [
          ['angel', '天使轮（7章精简版）'],
          ['pre-a', 'Pre-A 轮'],
          ['series-a', 'A 轮（14章完整版）'],
          ['series-b', 'B/C 轮及以上'],
        ]),
        field('text', 'industry', '行业'),
        field('currency', 'target_amount', '融资金额（万元）'),
        select('company_stage', '公司阶段', [
          ['idea', '创意期（无收入）'],
          ['mvp', 'MVP（初步收入）'],
          ['growth', '成长期（规模化中）'],
          ['scale', '扩张期（盈利稳定）'],
        ]),
      ],
    },
    {
      id: 'ma-screening',
      type: 'document-ai',
      name: '并购标的筛选',
      icon: '🔎',
      agent: 'invest',
      apiPath: '/api/invest/ma/screening',
      description:
        '上传候选公司名单，或写明行业和营收规模，按并购目的逐家打分，交出短名单和剔除理由（3 周→3 天）',
      acceptTypes: ['.xlsx', '.pdf'],
      fields: [
        field('text', 'industry_focus', '目标行业'),
        field('text', 'size_range', '标的规模范围（万元营收）'),
        select('strategic_goal', '并购战略目标', [
          ['horizontal', '横向整合（同行业扩规模）'],
          ['vertical', '纵向整合（上下游）'],
          ['diversify', '多元化（新业务/新市场）'],
          ['tech', '技术/IP 获取'],
        ]),
      ],
    },
    {
      id: 'due-diligence',
      type: 'document-ai',
      name: '财法双轨尽调',
      icon: '📋',
      agent: 'finance',
      apiPath: '/api/finance/ma/due-diligence',
      description:
        '上传标的的报表、合同和工商档案，财务和法律专家同时核查，交出红旗事项和补充资料清单（6 周→1 周）',
      acceptTypes: ['.pdf', '.docx', '.xlsx'],
      fields: [
        field('text', 'target_name', '标的公司名称'),
        select('deal_type', '交易类型', [
          ['full', '全资收购'],
          ['majority', '控股收购'],
          ['minority', '参股投资'],
        ]),
        select('focus_area', '重点关注领域', [
          ['financial', '财务为主'],
          ['legal', '法律为主'],
          ['both', '财法并重'],
        ]),
      ],
    },
    {
      id: 'disclosure-report',
      type: 'document-ai',
      name: '定期报告信息披露',
      icon: '📄',
      agent: 'finance',
      apiPath: '/api/finance/disclosure/periodic',
      description:
        '上传合并报表和科目余额表，按所选交易所的格式写出定期报告初稿，说明大额变动的原因（2 天→4 小时）',
      acceptTypes: ['.xlsx', '.csv'],
      fields: [
        select('report_type', '报告类型', [
          ['annual', '年度报告'],
          ['semi', '半年度报告'],
          ['quarter', '季度报告'],
        ]),
        field('text', 'period', '报告期间'),
        select('exchange', '上市交易所', [
          ['sse', '上海证券交易所'],
          ['szse', '深圳证券交易所'],
          ['hkex', '香港交易所'],
          ['nyse', '纽交所/纳斯达克'],
        ]),
      ],
    },
    {
      id: 'related-party-check',
      type: 'calculator',
      name: '关联交易合规审查',
      icon: '🔗',
      agent: 'legal',
      apiPath: '/api/legal/disclosure/related-party',
      description:
        '填入交易类型、金额和净资产占比，判断要由董事会还是股东会批准、谁该回避、要不要公告',
      fields: [
        select('transaction_type', '关联交易类型', [
          ['goods', '购销商品/原材料'],
          ['service', '提供/接受服务'],
          ['loan', '关联方资金往来'],
          ['guarantee', '担保'],
          ['license', '知识产权许可'],
        ]),
        field('currency', 'amount', '交易金额（万元）'),
        field('number', 'proportion', '占上年净资产比例（%）'),
      ],
    },
    {
      id: 'refinancing-design',
      type: 'calculator',
      name: '再融资方案设计',
      icon: '💹',
      agent: 'finance',
      apiPath: '/api/finance/refinancing/design',
      description:
        '填入融资规模、用途和总股本，比较定增、可转债和配股的摊薄、成本和发行条件，给出建议',
      fields: [
        select('instrument', '融资工具', [
          ['private', '非公开发行（定增）'],
          ['convertible', '可转换公司债券'],
          ['rights', '配股'],
          ['compare', '三方案对比'],
        ]),
        field('currency', 'amount', '计划融资规模（万元）'),
        field('textarea', 'purpose', '募集资金用途'),
        field('number', 'current_shares', '当前总股本（万股）'),
        field('currency', 'net_assets', '最近一期净资产（万元）'),
      ],
    },
    {
      id: 'announcement-draft',
      type: 'document-ai',
      name: '重大事项临时公告',
      icon: '📢',
      agent: 'legal',
      apiPath: '/api/legal/disclosure/announcement',
      description: '上传协议、判决书或董事会决议，判断是否达到披露标准，写出临时公告草稿和风险提示',
      acceptTypes: ['.pdf', '.docx'],
      fields: [
        select('event_type', '事项类型', [
          ['acquisition', '重大资产收购'],
          ['disposal', '重大资产出售'],
          ['lawsuit', '重大诉讼仲裁'],
          ['contract', '重大合同签署'],
          ['profit_warning', '业绩预警'],
          ['executive', '高管变动'],
          ['equity', '股权变动/增减持'],
          ['other', '其他重大事项'],
        ]),
      ],
    },
  ],

  workflows: [
    {
      id: 'capital_market_readiness',
      name: '融资 BP 写作服务',
      icon: '🚀',
      description: '定轮次→写初稿→填财务和税务架构→核股权→导出（3 周→2 天）',
      mode: 'sequential',
      deliverable: '商业计划书（Word 和 PDF）+待补数据清单+股权问题提示',
      successCriteria: [
        '融资额、出让比例和投后估值三个数对得上',
        '市场规模注明来源，按客户数和单价推算',
        '三年预测与历史毛利率衔接，跳变有说明',
        '创始人没提供的数据留空，不代编',
      ],
      steps: [
        step('stage_match', 'finance.ipo_advisor', '融资阶段判断', {
          goal: '按产品、收入和账上现金，定下融哪一轮、融多少',
          successCriteria: ['融资额够用 18 个月', '出让比例与同轮次的惯例对照'],
          profitImpact: earns('轮次选对，创始人少稀释 3%-5%'),
        }),
        step('draft_gen', 'finance.finance_accountant', 'AI 批量生成初稿', {
          goal: '按投资人的阅读次序，写出 7 章或 14 章初稿',
          successCriteria: ['第一页讲清客户、产品和收费方式', '各章的客户数和收入数相同'],
          profitImpact: saves('初稿 2 周→2 小时'),
        }),
        step('financial_inject', 'finance.tax_consultant', '财务数据与税务架构注入', {
          goal: '填入三年预测，说明境内或红筹架构的税负',
          successCriteria: ['从单个客户的收支推得到全年利润', '架构图标出持股平台和期权池'],
          profitImpact: earns('预测经得起追问，估值少被压一两成'),
        }),
        step('legal_review', 'legal.civil_lawyer', '股权合规校验', {
          goal: '核对股权、专利归属和历轮投资人的特殊权利',
          successCriteria: [
            '代持和未实缴的出资逐笔列出',
            '核心专利登记在公司名下',
            '回购义务由谁承担已写明',
          ],
          profitImpact: avoids('尽调时才露出代持，一轮融资要拖 3-6 个月'),
        }),
        step('export', 'finance.finance_accountant', '导出与占位符清单', {
          goal: '导出文件，列出还缺哪些数、由谁来补',
          successCriteria: ['占位符标到页码和负责人'],
          profitImpact: saves('排版校对 2 天→10 分钟'),
        }),
      ],
      triggerPhrases: ['融资 BP', '商业计划书', '天使轮融资', 'A 轮融资', '路演材料', 'pitch deck'],
    },
    {
      id: 'ipo_board_matching',
      name: 'IPO 板块适配评估',
      icon: '📊',
      description: '采集近三年指标，与五个板块的上市标准逐条对照（3 天→2 小时）',
      mode: 'sequential',
      deliverable: '板块适配报告：达标情况、差距和最早申报时间',
      successCriteria: [
        '每个板块逐条写明达标、差多少或不适用',
        '净利润取扣除非经常性损益前后的较低者',
        '推荐板块之外给一个备选',
      ],
      steps: [
        step('collect', 'finance.ipo_advisor', '财务指标采集', {
          goal: '收齐近三年营收、扣非净利润、现金流和研发投入',
          successCriteria: ['数据取自审计报告，未审数单独注明', '预计市值写明所用的同行市盈率'],
          profitImpact: saves('取数和核对 1 天→20 分钟'),
        }),
        step('board_compare', 'finance.ipo_advisor', '板块条件逐项对比', {
          goal: '把公司指标与各板块的上市标准逐条对照',
          successCriteria: [
            '同一板块的几套标准都试算过',
            '科创属性和创业板定位单独评价',
            '锁定期和审核周期一并比较',
          ],
          profitImpact: earns('选对板块，上市可早 1 年以上'),
        }),
        step('legal_prescreen', 'legal.civil_lawyer', '法律合规预筛', {
          goal: '先查有没有挡住申报的硬伤',
          successCriteria: ['报告期内实际控制人有没有变更已查明', '重大违法和未决诉讼已检索'],
          profitImpact: avoids('申报后才撤回，白付 300-800 万中介费'),
        }),
        step('report_gen', 'finance.ipo_advisor', '推荐报告生成', {
          goal: '写明推荐板块、差距和最早哪个季度能申报',
          successCriteria: ['每处差距写明补足要多久'],
          profitImpact: earns('评估收费 5-15 万，并带来辅导签约'),
        }),
      ],
      triggerPhrases: [
        'IPO 板块',
        '上市条件',
        '能不能上市',
        '科创板还是创业板',
        '北交所上市',
        '港股上市',
      ],
    },
    {
      id: 'ipo_compliance_diagnosis',
      name: 'IPO 合规诊断',
      icon: '🔍',
      description: '股权、关联交易、财务、税务和业务同时查，汇成一张整改表（3 天→2 小时）',
      mode: 'parallel',
      deliverable: '合规诊断报告：问题分级、整改办法和完成时点',
      successCriteria: [
        '问题分为申报前必改、须披露、可解释三级',
        '每个问题写明违反哪条规则',
        '整改期限从辅导验收日倒排',
        '须由中介机构核查的事项另列',
      ],
      steps: [
        step('equity_check', 'legal.civil_lawyer', '股权架构检查', {
          goal: '追溯历次增资和转让，查代持、突击入股',
          successCriteria: ['股东穿透到自然人、国资或上市公司', '申报前 12 个月内新增的股东已列出'],
          profitImpact: avoids('代持没清理干净，上市至少晚 1 年'),
        }),
        step('related_party_check', 'legal.civil_lawyer', '关联交易合规评估', {
          goal: '查关联交易和同业竞争，判断公司能否独立经营',
          successCriteria: ['关联采购和销售的占比三年成表', '关联方占用的资金已归还并付息'],
          profitImpact: avoids('资金占用没清，内控审计过不了关'),
        }),
        step('finance_check', 'finance.finance_accountant', '三年财务规范性检查', {
          goal: '检查收入确认、成本归集和资金流水',
          successCriteria: [
            '个人卡收付的款项已全部入账',
            '第三方回款的金额和原因已查明',
            '毛利率与同行的差异有解释',
          ],
          profitImpact: avoids('避免大额差错更正，申报被迫撤回'),
        }),
        step('tax_check', 'finance.tax_consultant', '税务合规排查', {
          goal: '排查历史欠税、税收优惠资格和股改个税',
          successCriteria: [
            '申报报表与原始报表的差异有说明',
            '股改转增股本的个税已缴或已备案',
            '高新资格的研发占比重新算过',
          ],
          profitImpact: avoids('补税和滞纳金常有 100-1000 万，先算清'),
        }),
        step('business_check', 'legal.civil_lawyer', '业务合规核查', {
          goal: '核查资质、环保、社保和房产有没有违规',
          successCriteria: [
            '许可证覆盖报告期内的全部产品',
            '少缴的社保公积金已测算金额',
            '无证房产的面积和用途已写明',
          ],
          profitImpact: avoids('开不出无违规证明，只能推迟申报'),
        }),
        step('report_gen', 'finance.ipo_advisor', '合规报告汇总', {
          goal: '合并各组发现，去掉重复，排出整改先后',
          successCriteria: ['每项写明负责人、费用和完成日'],
          profitImpact: saves('汇总报告 2 天→1 小时'),
        }),
      ],
      triggerPhrases: ['IPO 合规', '上市障碍', '合规诊断', '上市前整改', '上市自查'],
    },
    {
      id: 'ipo_legal_support',
      name: 'IPO 上市法律支持',
      icon: '⚖️',
      description: '从股权沿革做到招股书的法律部分，备好律师的初稿和底稿（6 周→2 周）',
      mode: 'sequential',
      deliverable: '股权沿革说明+法律意见书草稿+协议审查意见',
      successCriteria: [
        '历次股权变动的决议、付款凭证和工商档案齐全',
        '法律意见书的每条结论对应一份底稿',
        '招股书与法律意见书的说法一致',
      ],
      steps: [
        step('equity_map', 'legal.civil_lawyer', '股权架构梳理', {
          goal: '整理设立以来的股权沿革，一直画到实际控制人',
          successCriteria: ['每次增资和转让写明价格和定价依据', '一致行动协议的期限已列出'],
          profitImpact: saves('翻工商档案 5 天→半天'),
        }),
        step('related_party', 'legal.civil_lawyer', '关联交易评估', {
          goal: '判断报告期内的关联交易是否必要、公允',
          successCriteria: ['独立董事和股东会的确认文件已备', '已注销关联方的去向查清'],
          profitImpact: avoids('少答一轮审核问询，省 1-2 个月'),
        }),
        step('compliance_map', 'legal.civil_lawyer', '业务合规核查', {
          goal: '逐项核对经营资质、诉讼和行政处罚',
          successCriteria: ['每笔罚款是否重大违法有依据', '与投资人的对赌在申报前已清理'],
          profitImpact: avoids('漏披露一项处罚，发行人和律所都担责'),
        }),
        step('legal_docs', 'legal.contract_reviewer', '法律文件起草', {
          goal: '起草上市后适用的章程、承诺函和法律意见书初稿',
          successCriteria: ['章程与上市公司章程指引逐条核对', '股份锁定和稳定股价的承诺分人列出'],
          profitImpact: saves('全套文件初稿 3 周→3 天'),
        }),
        step('agreement_review', 'legal.contract_reviewer', '保荐/承销协议审查', {
          goal: '审查保荐、承销协议的收费和责任条款',
          successCriteria: ['撤回或终止审核时怎么付费已写明', '双方的赔偿责任对等'],
          profitImpact: avoids('撤回申报时，少付 100-500 万费用'),
        }),
        step('disclosure_check', 'legal.civil_lawyer', '信息披露合规审查', {
          goal: '核对招股书的法律部分有没有遗漏和矛盾',
          successCriteria: ['重大合同、诉讼和担保与底稿一致', '风险因素写到具体事项'],
          profitImpact: avoids('招股书有虚假陈述，要赔投资者损失'),
        }),
      ],
      triggerPhrases: ['IPO 法律意见书', '律师工作报告', '股权沿革', '保荐协议', '招股书审查'],
    },
    {
      id: 'ma_target_screening',
      name: '并购标的筛选',
      icon: '🔎',
      description: '定标准→扫描市场→财务和合规快筛→出短名单（3 周→3 天）',
      mode: 'parallel',
      deliverable: '标的短名单：业务、估值区间、风险和接触办法',
      successCriteria: [
        '长名单不少于 50 家，每家写明入选理由',
        '短名单 5-10 家，各附估值区间',
        '剔除的公司写明卡在哪一条',
      ],
      steps: [
        step('criteria', 'invest.investment_analyst', '筛选标准设定', {
          goal: '把并购目的化成可以检索的条件',
          successCriteria: ['营收、利润和地区各有上下限', '一票否决的条件单独列出'],
          profitImpact: earns('标准定准，少谈一半谈不成的公司'),
        }),
        step('market_scan', 'invest.investment_analyst', '市场扫描与长名单', {
          goal: '沿产业链上下游扫描公司，排出长名单',
          successCriteria: ['每家注明实际控制人和最近一轮融资', '数据写明来源和日期'],
          profitImpact: saves('长名单 2 周→半天'),
        }),
        step('financial_screen', 'finance.finance_accountant', '财务快筛', {
          goal: '用毛利、现金流和负债率剔除不合格的标的',
          successCriteria: ['利润与现金流长期背离的已标出', '增速与同行对照'],
          profitImpact: saves('看 50 家的报表 5 天→2 小时'),
        }),
        step('legal_screen', 'legal.civil_lawyer', '合规快筛', {
          goal: '查诉讼、处罚、股权冻结和实控人失信记录',
          successCriteria: ['大额被执行和股权冻结已标红'],
          profitImpact: avoids('早剔除有硬伤的，省 30-80 万尽调费'),
        }),
        step('shortlist', 'invest.investment_analyst', '短名单报告', {
          goal: '按协同和出售意愿排序，写明从谁谈起',
          successCriteria: ['估值倍数注明可比交易', '每家写明找谁引荐'],
          profitImpact: earns('撮合一单，顾问费约为交易额的 1%-3%'),
        }),
      ],
      triggerPhrases: ['并购标的', '找收购对象', '标的筛选', '产业并购', '长名单'],
    },
    {
      id: 'ma_due_diligence',
      name: '财务与法律双轨尽调',
      icon: '📋',
      description: '财务、税务和法律同时查，估值和红旗事项一并交付（6 周→1 周）',
      mode: 'parallel',
      deliverable: '财务税务尽调报告+法律尽调报告+估值模型',
      successCriteria: [
        '每个红旗事项写明金额影响和处理办法',
        '调整后 EBITDA 与报表利润逐项调节',
        '对方没给的资料列入待补清单',
      ],
      steps: [
        step('financial_dd', 'finance.finance_accountant', '财务尽调', {
          goal: '还原标的的真实盈利、净负债和营运资金',
          successCriteria: [
            '一次性损益已从 EBITDA 剔除',
            '前五大客户的合同和回款已抽查',
            '欠付的工资和税款计入净负债',
          ],
          profitImpact: saves('查账和制表 3 周→3 天'),
        }),
        step('tax_dd', 'finance.tax_consultant', '税务尽调', {
          goal: '查出会随股权一起接过来的欠税和处罚',
          successCriteria: ['近三年申报收入与账面收入已比对', '税收优惠的资格和到期日已核实'],
          profitImpact: avoids('接手历史欠税，一家常有 50-500 万'),
        }),
        step('valuation', 'finance.finance_accountant', '估值模型', {
          goal: '用现金流折现和可比公司两种方法估值',
          successCriteria: ['WACC 和永续增长率写明依据', '增速变动一个点的影响列成表'],
          profitImpact: earns('估值有依据，谈判可压价 5%-10%'),
        }),
        step('legal_dd', 'legal.civil_lawyer', '法律尽调', {
          goal: '核查股权归属、资产抵押和未决诉讼',
          successCriteria: ['股东名册与工商登记一致', '对外担保与征信报告核对过'],
          profitImpact: avoids('买到已质押的股权，过不了户'),
        }),
        step('contract_review', 'legal.contract_reviewer', '重大合同梳理', {
          goal: '找出控制权一变更对方就能解除的合同',
          successCriteria: ['须对方同意的合同列出名单', '排他和竞业条款已标出'],
          profitImpact: avoids('大客户借机解约，收入少一到三成'),
        }),
        step('synergy', 'finance.finance_accountant', '协同效应量化', {
          goal: '把采购、渠道和人员上的协同算成金额',
          successCriteria: ['每项协同写明哪年见效', '整合要花的钱已扣除'],
          profitImpact: earns('合并采购 1 亿元，每年约省 200-500 万'),
        }),
        step('red_flag', 'finance.finance_accountant', '尽调报告（财务+税务）', {
          goal: '写成财务税务报告，红旗事项放在最前',
          successCriteria: ['每个数字追得到底稿'],
          profitImpact: saves('写报告 5 天→半天'),
        }),
        step('legal_report', 'legal.civil_lawyer', '尽调报告（法律）', {
          goal: '写成法律报告，分清交割前必办和交割后整改',
          successCriteria: ['每个问题配一条协议里的保护条款'],
          profitImpact: saves('整理底稿和成稿 4 天→半天'),
        }),
      ],
      triggerPhrases: ['并购尽调', '尽职调查', '财务尽调', '法律尽调', 'DD 清单', '收购前调查'],
    },
    {
      id: 'ma_deal_structuring',
      name: '并购方案设计',
      icon: '🏗️',
      description: '架构→税负→估值→协议→资金→监管路径，形成可以签的方案（4 周→1 周）',
      mode: 'sequential',
      deliverable: '交易方案书+股权转让协议草稿+税负测算+审批路径',
      successCriteria: [
        '至少两种架构比较过税负、耗时和风险',
        '业绩补偿公式用没达标的年份试算过',
        '从签约到交割的每一步都有日期',
      ],
      steps: [
        step('structure', 'finance.finance_accountant', '交易架构设计', {
          goal: '比较收股权、收资产和增资三种做法',
          successCriteria: ['每种做法写明谁缴税、缴多少', '能否并表、从哪天起并表已确认'],
          profitImpact: saves('交易 1 亿元，架构不同税负可差数百万'),
        }),
        step('tax_plan', 'finance.tax_consultant', 'VIE/红筹税务规划', {
          goal: '测算搭建或拆除 VIE、红筹架构的税负',
          successCriteria: [
            '间接转让境内股权要不要报税已判断',
            '能否适用特殊性税务处理已核对',
            '自然人股东的境外投资外汇登记已查',
          ],
          profitImpact: saves('适用特殊性税务处理，所得税可递延'),
        }),
        step('valuation_support', 'invest.investment_analyst', '估值谈判支持', {
          goal: '备好报价区间和每次让价要换的条件',
          successCriteria: ['首次报价和最高价各有依据', '分期付款和业绩承诺折算进总价'],
          profitImpact: earns('交易 2 亿元，谈下 5% 就是 1000 万'),
        }),
        step('spa_draft', 'legal.civil_lawyer', '并购协议起草', {
          goal: '起草股权转让协议，写清保证、赔偿和退出',
          successCriteria: [
            '尽调的红旗事项都有保证或赔偿条款',
            '赔偿的上限、起赔额和期限已写明',
            '业绩没达标怎么补偿有公式',
          ],
          profitImpact: avoids('没有赔偿条款，交割后的旧债只能自己认'),
        }),
        step('financing', 'finance.finance_accountant', '融资方案设计', {
          goal: '搭配自有资金、并购贷款和发行股份',
          successCriteria: ['并购贷款的比例和期限符合监管规定', '还款按标的的现金流测算'],
          profitImpact: earns('用好并购贷款，同样的钱多做一单'),
        }),
        step('regulatory_path', 'legal.civil_lawyer', '监管合规预判', {
          goal: '判断要过哪些审批，排出先后和耗时',
          successCriteria: [
            '按资产、营收和净资产测算是否重大重组',
            '反垄断、外资和国资审批逐项判断',
          ],
          profitImpact: saves('审批次序排对，交割早 1-3 个月'),
        }),
      ],
      triggerPhrases: ['并购方案', '交易架构', 'SPA 起草', '业绩对赌', '并购贷款', '红筹重组'],
    },
    {
      id: 'ma_regulatory_closing',
      name: '监管申报与交割',
      icon: '📋',
      description: '申报文件→反垄断→股东会→公告→交割条件，逐项清到交割日（8 周→3 周）',
      mode: 'sequential',
      deliverable: '申报文件包+股东会材料+公告草稿+交割条件核查表',
      successCriteria: [
        '申报文件与监管目录逐项勾对，没有缺件',
        '反垄断批准之前没有先实施交易',
        '每个交割条件附证明文件或豁免函',
      ],
      steps: [
        step('csrc', 'legal.civil_lawyer', '证监会申报文件', {
          goal: '编好重组报告书，备齐审核和注册要用的文件',
          successCriteria: ['审计报告在 6 个月有效期内', '与预案不同的地方有说明'],
          profitImpact: saves('编排申报文件 2 周→2 天'),
        }),
        step('antitrust', 'legal.civil_lawyer', '反垄断申报', {
          goal: '按双方营业额判断要不要报，备好申报书',
          successCriteria: ['营业额按整个集团计算', '相关市场的份额写明数据来源'],
          profitImpact: avoids('未申报先交割，不影响竞争也可罚到 500 万'),
        }),
        step('shareholders', 'finance.finance_accountant', '股东大会文件', {
          goal: '备好股东会通知、议案和回避表决的名单',
          successCriteria: ['重组议案按三分之二表决权通过', '通知在会议 15 日前发出'],
          profitImpact: saves('准备会议文件 3 天→3 小时'),
        }),
        step('disclosure', 'legal.civil_lawyer', '信披公告准备', {
          goal: '备好从首次披露到交割完成的各份公告',
          successCriteria: ['内幕信息知情人登记表同步更新', '金额与重组报告书一致'],
          profitImpact: avoids('消息走漏、股价异动，重组可能中止'),
        }),
        step('cp_check', 'finance.finance_accountant', '交割条件核查', {
          goal: '逐项核对交割条件，列出还没满足的',
          successCriteria: ['解除质押和第三方同意函都见到原件', '过渡期的盈亏归谁已算清'],
          profitImpact: avoids('条件不齐先付款，钱付了股权过不来'),
        }),
      ],
      triggerPhrases: [
        '并购申报',
        '反垄断申报',
        '并购交割',
        'CP Checklist',
        '重组报告书',
        '股东会材料',
      ],
    },
    {
      id: 'disclosure_periodic_report',
      name: '定期报告信息披露',
      icon: '📄',
      description: '整合财务数据，写管理层讨论，查完披露规则再出稿（2 天→4 小时）',
      mode: 'sequential',
      deliverable: '定期报告全文和摘要初稿+披露检查表',
      successCriteria: [
        '正文、摘要和财务报表的数字处处相同',
        '变动超过 30% 的科目都说明原因',
        '预约披露日前留出董事会审议的时间',
      ],
      steps: [
        step('data_integrate', 'finance.finance_accountant', '财务数据整合', {
          goal: '合并各子公司报表，填好主要会计数据',
          successCriteria: ['内部往来和内部交易已抵销', '每股收益重新算过'],
          profitImpact: saves('合并和填表 1 天→1 小时'),
        }),
        step('mda_draft', 'finance.finance_accountant', 'MD&A 草稿生成', {
          goal: '写出经营情况讨论，说明数字为什么变',
          successCriteria: ['每个原因都有销量、单价等数据', '上期说过的计划交代了进展'],
          profitImpact: saves('讨论初稿 6 小时→20 分钟'),
        }),
        step('compliance_check', 'legal.civil_lawyer', '信披合规检查', {
          goal: '按定期报告的格式准则，查漏项和矛盾',
          successCriteria: ['董事、高管的书面确认意见已备', '担保和关联交易与临时公告一致'],
          profitImpact: avoids('年报出错要更正，还会收到问询函'),
        }),
        step('final_report', 'finance.finance_accountant', '最终报告输出', {
          goal: '输出全文和摘要，附待董事会确认的事项',
          successCriteria: ['单位、页码和附注索引核对过'],
          profitImpact: saves('排版校对 5 小时→30 分钟'),
        }),
      ],
      triggerPhrases: ['季报', '半年报', '年报', '定期报告', '信息披露', '经营情况讨论'],
    },
    {
      id: 'material_event_announcement',
      name: '重大事项临时公告',
      icon: '📢',
      description: '先看是否达到披露标准，再起草公告、算影响、核对时限（1 天→1 小时）',
      mode: 'sequential',
      deliverable: '临时公告草稿+披露依据+内幕信息知情人名单',
      successCriteria: [
        '写明达到哪条披露标准、从哪天起算',
        '两个交易日内可以披露',
        '没有预测股价和夸大前景的话',
      ],
      steps: [
        step('trigger_check', 'legal.civil_lawyer', '重大事项判断', {
          goal: '按金额和占比判断是否达到披露标准',
          successCriteria: ['资产、营收和利润占比都已测算', '连续 12 个月的同类事项已累计'],
          profitImpact: avoids('漏披露会被立案，责任人另受罚款'),
        }),
        step('draft', 'legal.civil_lawyer', '公告草稿起草', {
          goal: '按交易所的公告格式写出草稿',
          successCriteria: ['交易对方、金额和生效条件齐全', '不确定的地方写明风险'],
          profitImpact: saves('起草 4 小时→10 分钟'),
        }),
        step('financial_impact', 'finance.finance_accountant', '财务影响量化', {
          goal: '算出这件事对当年收入和利润的影响',
          successCriteria: ['影响金额附算式', '跨年确认的收入分年列出'],
          profitImpact: earns('大合同分年列收入，机构好调盈利预测'),
        }),
        step('window_check', 'legal.civil_lawyer', '合规审查', {
          goal: '核对披露时限、保密范围和股票禁止买卖期',
          successCriteria: ['内幕信息知情人逐人登记', '公告前没有对外透露'],
          profitImpact: avoids('避免高管在禁止期买卖股票而受罚'),
        }),
      ],
      triggerPhrases: ['临时公告', '重大事项', '重大合同公告', '业绩预告', '股东减持'],
    },
    {
      id: 'related_party_review',
      name: '关联交易合规审查',
      icon: '🔗',
      description: '关联方、定价、审批权限和披露文件同时核对（2 天→2 小时）',
      mode: 'parallel',
      deliverable: '关联交易审查意见+审批路径+公告要点',
      successCriteria: [
        '交易对方穿透到最终控制人',
        '全年累计金额与年初预计额度对照',
        '每笔交易写明谁批准、谁回避',
      ],
      steps: [
        step('identify', 'finance.finance_accountant', '关联方识别', {
          goal: '从股东、高管亲属和任职单位里找出关联方',
          successCriteria: ['过去 12 个月内的关联方也列入', '名单与上季度逐户比对'],
          profitImpact: avoids('漏认一户，全年的交易都要补披露'),
        }),
        step('pricing', 'finance.finance_accountant', '定价公允性评估', {
          goal: '与市场价和非关联客户的价格作比较',
          successCriteria: ['偏离市场价 10% 以上的逐笔说明', '账期与非关联客户相同'],
          profitImpact: avoids('价格不公允，会被认定输送利益'),
        }),
        step('approval', 'legal.civil_lawyer', '合规触发判断', {
          goal: '按金额和净资产占比，判断由谁批准',
          successCriteria: ['独立董事专门会议先审过', '关联董事和关联股东没有参加表决'],
          profitImpact: avoids('该回避的没回避，决议可被撤销'),
        }),
        step('disclosure_prep', 'legal.civil_lawyer', '披露文件准备', {
          goal: '备好公告、独立董事意见和评估材料',
          successCriteria: ['须开股东会的，附审计或评估报告'],
          profitImpact: saves('备齐文件 1 天→1 小时'),
        }),
      ],
      triggerPhrases: ['关联交易', '关联方认定', '日常关联交易预计', '资金占用'],
    },
    {
      id: 'refinancing_design',
      name: '再融资方案设计',
      icon: '💹',
      description: '诊断资金需求，比较定增、可转债和配股，再核对发行条件（3 周→3 天）',
      mode: 'sequential',
      deliverable: '再融资方案：三种工具对比、摊薄测算和申报清单',
      successCriteria: [
        '三种工具按摊薄、成本和耗时逐项比较',
        '募集资金每一笔对应一个项目',
        '没满足的发行条件写明何时能满足',
      ],
      steps: [
        step('needs', 'finance.ipo_advisor', '再融资需求诊断', {
          goal: '算出资金缺口，判断什么时候发行合适',
          successCriteria: ['补充流动资金不超过募资总额的 30%', '前次募集资金的使用进度已列明'],
          profitImpact: earns('扩产项目早投产一年，多一年利润'),
        }),
        step('private_placement', 'finance.finance_accountant', '定增方案设计', {
          goal: '设计定增的对象、价格、数量和限售期',
          successCriteria: [
            '发行股数不超过发行前总股本的 30%',
            '底价按前 20 个交易日均价的 80% 计算',
            '发行对象不超过 35 名',
          ],
          profitImpact: saves('定增预案初稿 1 周→1 天'),
        }),
        step('cb_compare', 'finance.finance_accountant', '可转债/配股对比', {
          goal: '比较可转债和配股的成本、摊薄和发行把握',
          successCriteria: ['发行后债券余额不超过净资产的 50%', '配股按原股东认购七成的下限试算'],
          profitImpact: earns('可转债 5 亿元，每年约少付 1000 万利息'),
        }),
        step('model', 'finance.finance_accountant', '财务影响模型', {
          goal: '测算发行后三年的每股收益和净资产收益率',
          successCriteria: ['按利润持平、增长、下降三种情形测算', '控股股东发行后的持股比例已列出'],
          profitImpact: earns('规模定准，每股收益少摊薄 5%-10%'),
        }),
        step('eligibility', 'legal.civil_lawyer', '监管合规核查', {
          goal: '逐条核对发行条件和不得发行的情形',
          successCriteria: ['距前次募资的间隔已核对', '财务性投资的金额和占比已算清'],
          profitImpact: avoids('条件不符被退回，白付 200-500 万中介费'),
        }),
        step('filing_list', 'legal.civil_lawyer', '申报文件清单', {
          goal: '列出申报文件，写明由谁出、哪天交',
          successCriteria: ['审计报告的有效期已标出'],
          profitImpact: saves('排清单和催材料，每周省 10 小时'),
        }),
      ],
      triggerPhrases: ['再融资', '定增', '可转债', '配股', '募集资金', '非公开发行'],
    },
  ],

  scenarios: [
    scenario('ipo_match', 'IPO 板块适配', '📊', {
      expert: 'finance.ipo_advisor',
      prompt: '公司该报哪个板块？请按行业、近三年净利润、收入和研发投入对照，缺什么先问我。',
      expectedOutcome: '推荐板块和备选 + 逐条差距 + 最早申报时间',
      profitImpact: earns('板块选对，上市可早 1 年'),
    }),
    scenario('ipo_compliance', 'IPO 合规自查', '🔍', {
      workflowId: 'ipo_compliance_diagnosis',
      agentRole: '资本市场律师',
      prompt:
        '申报 IPO 之前，哪些问题必须先改？请按拟报板块、股权结构和近三年的财税情况来查，缺什么先问我。',
      expectedOutcome: '问题分级清单 + 整改办法和期限 + 须披露的事项',
      profitImpact: avoids('申报前改完，避免撤回材料'),
    }),
    scenario('bp_angel', '天使轮 BP', '🚀', {
      workflowId: 'capital_market_readiness',
      agentRole: 'IPO 顾问',
      prompt: '帮我写一份天使轮 BP，按项目、团队、融资金额和资金用途来写，缺什么先问我。',
      expectedOutcome: '7 章商业计划书 + 出让比例建议 + 待补数据清单',
      profitImpact: earns('材料齐全，资金早到账 1-2 个月'),
    }),
    scenario('bp_series_a', 'A 轮完整 BP', '🚀', {
      workflowId: 'capital_market_readiness',
      agentRole: 'IPO 顾问',
      prompt:
        '帮我写一份完整的 A 轮 BP，按主营业务、收入增长、融资金额和股权结构来写，缺什么先问我。',
      expectedOutcome: '14 章商业计划书 + 三年财务预测 + 股权问题提示',
      profitImpact: earns('估值讲得清，少稀释 3%-5%'),
    }),
    scenario('ma_target', '并购标的初筛', '🔎', {
      workflowId: 'ma_target_screening',
      agentRole: '投资分析师',
      prompt: '想收购公司，先看哪些？请按行业、地区、营收规模和预算筛选，缺什么先问我。',
      expectedOutcome: '候选名单 + 财务和合规快筛 + 接触次序',
      profitImpact: saves('初筛 3 周→3 天'),
    }),
    scenario('ma_dd', '并购尽调', '📋', {
      workflowId: 'ma_due_diligence',
      agentRole: '财务尽调专家',
      prompt:
        '准备收购一家公司，尽调从哪里查起？请按标的行业、收购比例和已经拿到的资料安排，缺什么先问我。',
      expectedOutcome: '资料清单 + 财务和法律红旗事项 + 估值调整建议',
      profitImpact: saves('尽调 6 周→1 周，省 20-50 万'),
    }),
    scenario('valuation_calc', '并购估值', '💰', {
      expert: 'invest.investment_analyst',
      prompt: '收购出价多少合适？请按标的的 EBITDA、净负债和同行的倍数来算，缺什么先问我。',
      expectedOutcome: '估值区间 + 同行倍数对照 + 首次报价和最高价',
      profitImpact: earns('报价有依据，可压价 5%-10%'),
    }),
    scenario('disclosure_report', '季报信披生成', '📄', {
      workflowId: 'disclosure_periodic_report',
      agentRole: '财务尽调专家',
      prompt:
        '帮我写季报的经营情况和变动原因。请按我上传的本期和上年同期报表来写，还没上传的话先提醒我。',
      expectedOutcome: '季报初稿 + 大额变动的原因 + 披露检查表',
      profitImpact: saves('季报初稿 2 天→4 小时'),
    }),
    scenario('announcement_draft', '重大公告起草', '📢', {
      workflowId: 'material_event_announcement',
      agentRole: '资本市场律师',
      prompt:
        '这件事要不要公告、怎么写？请按事项、金额和占公司收入或净资产的比例判断，缺什么先问我。',
      expectedOutcome: '是否达到披露标准 + 公告草稿 + 最晚披露时间',
      profitImpact: avoids('避免披露晚了，被交易所处分'),
    }),
    scenario('related_party', '关联交易审查', '🔗', {
      workflowId: 'related_party_review',
      agentRole: '资本市场律师',
      prompt: '这笔关联交易要走什么程序？请按交易对方、金额和公司的净资产判断，缺什么先问我。',
      expectedOutcome: '审批权限和回避名单 + 定价依据 + 公告要点',
      profitImpact: avoids('避免程序有误，决议被撤销'),
    }),
    scenario('refinancing_plan', '再融资方案', '💹', {
      workflowId: 'refinancing_design',
      agentRole: 'IPO 顾问',
      prompt:
        '定增、可转债和配股，哪个更划算？请按融资金额、资金用途和现在的股本来比，缺什么先问我。',
      expectedOutcome: '三种工具对比 + 每股收益摊薄测算 + 申报时间表',
      profitImpact: earns('每年少付 500-1500 万利息'),
    }),
  ],

  slashCommands: [
    command('/IPO评估', 'IPO 板块适配评估', '📊', { toolId: 'ipo-board-match' }),
    command('/IPO合规', 'IPO 合规诊断', '🔍', { toolId: 'ipo-compliance-check' }),
    command('/估值', '并购估值计算', '💰', { toolId: 'valuation-model' }),
    command('/BP', '融资 BP 写作', '🚀', { toolId: 'bp-writer' }),
    command('/商业计划书', '融资 BP 写作', '🚀', { toolId: 'bp-writer' }),
    command('/并购筛选', '并购标的筛选', '🔎', { toolId: 'ma-screening' }),
    command('/尽调', '财法双轨尽调', '📋', { toolId: 'due-diligence' }),
    command('/信披', '定期报告信息披露', '📄', { toolId: 'disclosure-report' }),
    command('/关联交易', '关联交易合规审查', '🔗', { toolId: 'related-party-check' }),
    command('/再融资', '再融资方案设计', '💹', { toolId: 'refinancing-design' }),
    command('/公告', '重大事项临时公告', '📢', { toolId: 'announcement-draft' }),
    command('/IPO', 'IPO 全流程辅导', '🏛️', { description: '启动 IPO 上市辅导工作流' }),
    command('/并购', '并购重组全流程', '🤝', { description: '启动并购重组工作流' }),
  ],

  quickActions: [
    quickAction('ipo-assess', 'IPO 板块评估', '📊', '对照五个板块的上市标准，3 天→2 小时', {
      workflowId: 'ipo_board_matching',
      cta: '立即评估',
    }),
    quickAction('ipo-diagnose', 'IPO 合规诊断', '🔍', '查出上市障碍并排好整改，3 天→2 小时', {
      workflowId: 'ipo_compliance_diagnosis',
      cta: '开始诊断',
    }),
    quickAction('bp-write', '融资 BP 写作', '🚀', '写出 7 章或 14 章初稿，3 周→2 天', {
      workflowId: 'capital_market_readiness',
      cta: '开始写作',
    }),
    quickAction('ipo-legal', 'IPO 法律支持', '⚖️', '理清股权沿革，起草文件，6 周→2 周', {
      workflowId: 'ipo_legal_support',
      cta: '启动支持',
    }),
    quickAction('ma-screen', '并购标的筛选', '🔎', '从 50 家筛到 5-10 家，3 周→3 天', {
      workflowId: 'ma_target_screening',
      cta: '开始筛选',
    }),
    quickAction('ma-dd', '财法双轨尽调', '📋', '财务和法律同时查，6 周→1 周', {
      workflowId: 'ma_due_diligence',
      cta: '启动尽调',
    }),
    quickAction('ma-structure', '并购方案设计', '🏗️', '定架构、算税负、拟协议，4 周→1 周', {
      workflowId: 'ma_deal_structuring',
      cta: '开始设计',
    }),
    quickAction('ma-closing', '监管申报交割', '📋', '备齐申报文件，逐项核对交割条件', {
      workflowId: 'ma_regulatory_closing',
      cta: '准备申报',
    }),
    quickAction('disclosure', '定期报告信披', '📄', '写好季报、年报初稿，2 天→4 小时', {
      workflowId: 'disclosure_periodic_report',
      cta: '生成报告',
    }),
    quickAction('announcement', '临时公告起草', '📢', '判断该不该披露并拟稿，1 天→1 小时', {
      workflowId: 'material_event_announcement',
      cta: '起草公告',
    }),
    quickAction('related-party', '关联交易审查', '🔗', '核对定价、审批权限和回避名单', {
      workflowId: 'related_party_review',
      cta: '开始审查',
    }),
    quickAction('refinancing', '再融资方案', '💹', '比较定增、可转债和配股，3 周→3 天', {
      workflowId: 'refinancing_design',
      cta: '设计方案',
    }),
  ],

  safetyRules: [
    rule(
      'no-guarantee',
      '上市/融资结果不承诺',
      '回答里出现保证上市或保证融到资的说法',
      '插入声明：结果取决于审核和市场，不作承诺',
    ),
    rule(
      'material-info-control',
      '内幕信息控制',
      '内容涉及还没公开的重大事项',
      '提示内幕信息的保密、登记和禁止交易规定',
    ),
    rule('valuation-range', '估值区间声明', '给出估值结果', '注明只是参考区间，不是市场报价'),
    rule(
      'legal-opinion-disclaimer',
      '法律意见书须专业签章',
      '生成法律意见书类文件',
      '标为草稿，须律师签字、律所盖章，不能直接使用',
    ),
    rule(
      'disclosure-timeliness',
      '信披时效预警',
      '发生了重大事项',
      '提醒法定披露时限：两个交易日内',
    ),
    rule(
      'related-party-pricing',
      '关联交易公允性',
      '关联交易价格比市场价高或低 10% 以上',
      '建议请独立财务顾问出具意见',
    ),
    rule(
      'antitrust-trigger',
      '反垄断申报触发',
      '交易规模超过经营者集中申报标准',
      '提示须向市场监管总局申报反垄断审查',
    ),
    rule(
      'window-period-check',
      '窗口期合规检查',
      '定期报告披露前后 30 日内',
      '标出董事、高管买卖本公司股票的限制',
    ),
  ],
} satisfies SolutionDefinition;
