/*
 * Supplies one solution record for running brand shops on behalf of clients, as plain data with no
 * logic beyond calls to the builder helpers. Scenarios and quick actions point at workflows
 * through `workflowId`, slash commands point at tools through `toolId`, and tools and steps point
 * at agents through the short key given first to `makeAgent`. These links are strings, so renaming
 * an id means changing each place that quotes it. Steps sit in an array whose order matters,
 * because later ones use what earlier ones gather: in `monthly_settlement`, support and sales data
 * come before the commission, and the tax check comes last.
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
import { centralSource, LAW_DATABASE } from '../shared/sources.ts';

/**
 * `satisfies` checks the object against `SolutionDefinition` while keeping its own inferred type.
 * Step ids are unique only within a workflow: `content` occurs in both `campaign_operation` and
 * `brand_onboarding`, so identify a step by workflow and step together. Headline figures are fixed
 * text that must be changed together: 240 hours is 14,400 minutes, and 14,400 / 55 is about 262,
 * shown as `260x`. The `agentRole` strings repeat agent display names, so renaming an agent
 * affects scenarios too. The `calc_iit` name appears in both `localScripts` and the `iit` tool.
 * Safety thresholds such as 500 yuan are prose; nothing here compares them.
 */
export default {
  id: 'ecommerce-brand-service',
  name: '品牌电商全价值链方案',
  icon: '🛒',
  color: '#e11d48',
  tagline: '5 人 TP 团队做出 20 人的产出，毛利率提升 20 个百分点',
  description:
    '代运营公司的利润，就是 GMV 乘佣金率，再减去人力成本。AI 让 5 个人做完 20 个人的活，毛利率从 15% 升到 35%。',
  entrepreneurPurpose: '同样团队规模服务 4 倍品牌客户，毛利率从 15% 提到 35%',
  profitMetrics: ['客服人力成本降 60%', '内容生产效率 10 倍提升', '佣金结算零差错'],
  valueEquivalent: { humanHours: 240, kivMinutes: 55, acceleration: '260x' },
  localScripts: ['calc_iit', 'calc_vat'],
  knowledgeCache: [],
  theme: { primary: '347 77% 50%', accent: '347 77% 50%', sidebarBg: '347 15% 7%' },
  enabledTabs: [
    'brands',
    'chat',
    'workflows',
    'tools',
    'erp-sync',
    'dashboard',
    'costs',
    'efficiency',
    'scheduler',
    'knowledge-graph',
  ],
  onboarding: {
    questions: [
      { key: 'brand_count', label: '目前服务品牌数量', options: ['1-3个', '4-10个', '10个以上'] },
      {
        key: 'platform',
        label: '主要运营平台',
        options: ['天猫/淘宝', '京东', '抖音', '小红书', '多平台'],
      },
      {
        key: 'pain_point',
        label: '最想解决的问题',
        options: ['客服效率', '佣金结算', '营销ROI', '合规风险'],
      },
    ],
  },

  shortName: '品牌电商',
  knowledgeAgent: 'cs',
  keywords: ['电商', '品牌', '亚马逊', '抖音', '淘宝', '京东'],
  dataSources: {
    central: [
      centralSource('taobao_rules', '淘宝/天猫平台规则', 30, 'https://rule.taobao.com/'),
      centralSource('douyin_ecom_rules', '抖音电商平台规则', 30, 'https://school.jinritemai.com/'),
      centralSource('jd_rules', '京东开放平台规则', 30, 'https://rule.jd.com/'),
      centralSource('consumer_protection_law', '消费者权益保护法', 180, LAW_DATABASE),
      centralSource('advertising_law', '广告法（极限词）', 180, LAW_DATABASE),
    ],
    apps: [
      { id: 'douyin_seller', label: '抖店商家后台', appName: '抖店' },
      { id: 'taobao_seller', label: '千牛卖家后台', appName: '千牛' },
    ],
    files: [
      { id: 'brand_contracts', label: '品牌代运营合同', fileTypes: ['pdf', 'docx'] },
      { id: 'settlement_sheets', label: '佣金结算表', fileTypes: ['xlsx', 'csv'] },
    ],
  },
  agents: [
    makeAgent('cs', 8004, '电商客服专家', '多品牌BPO、工单SLA、话术库、消费者运营'),
    makeAgent('growth', 8009, '增长营销专家', '大促策划、投放优化、私域运营、内容排期'),
    makeAgent('sales', 8008, '品牌BD专家', '渠道拓展、竞品分析、客户成功'),
    makeAgent('finance', 8002, '电商财务专家', '佣金核算、服务费结算、税务处理'),
    makeAgent('legal', 8003, '合规审查专家', '消保合规、代运营合同、广告法审查'),
  ],

  tools: [
    {
      id: 'response-generator',
      type: 'doc-generator',
      name: '客服话术生成',
      icon: '💬',
      agent: 'cs',
      apiPath: '/api/cs/ai/response-generate',
      category: '客服工具',
      description: '按买家原话和场景写好专业回复，点一下就复制到剪贴板',
      fields: [
        field('textarea', 'customer_message', '客户消息', { placeholder: '粘贴客户原始消息' }),
        select('scenario', '场景', [
          ['pre_sale', '售前咨询'],
          ['after_sale', '售后处理'],
          ['complaint', '投诉处理'],
          ['refund', '退换货'],
        ]),
      ],
    },
    {
      id: 'sla-calc',
      type: 'calculator',
      name: 'SLA 达标计算',
      icon: '📊',
      agent: 'cs',
      apiPath: '/api/cs/calc/sla',
      category: '客服工具',
      description: '用工单总量和超时数，算出 SLA 达标率和响应及时率',
      fields: [
        select('sla_tier', 'SLA 等级', [
          ['standard', '标准（首响60s/解决4h）'],
          ['premium', '高级（首响30s/解决2h）'],
          ['vip', 'VIP（首响15s/解决1h）'],
        ]),
        field('number', 'total_tickets', '工单总量'),
        field('number', 'breached_tickets', '超时工单数'),
      ],
    },
    {
      id: 'product-compliance-check',
      type: 'document-ai',
      name: '商品合规检查',
      icon: '🔍',
      agent: 'cs',
      apiPath: '/api/cs/ai/product-compliance',
      category: '合规工具',
      description: '检查标题、描述和详情页有没有违反平台规则或广告法',
      fields: [
        field('text', 'product_title', '商品标题'),
        field('textarea', 'product_desc', '商品描述'),
        select('platform', '销售平台', [
          ['taobao', '淘宝/天猫'],
          ['jd', '京东'],
          ['douyin', '抖音'],
          ['pdd', '拼多多'],
        ]),
      ],
    },
    {
      id: 'extreme-words-check',
      type: 'document-ai',
      name: '极限词检查',
      icon: '🚫',
      agent: 'growth',
      apiPath: '/api/growth/ai/extreme-words',
      category: '合规工具',
      description: '找出「最佳」「国家级」等广告法禁用词，违者可罚 20-100 万元',
      fields: [
        field('textarea', 'text', '待检查文案', { placeholder: '粘贴商品标题、描述或广告文案' }),
      ],
    },
    {
      id: 'campaign-roi-calc',
      type: 'calculator',
      name: '活动 ROI 计算器',
      icon: '📈',
      agent: 'growth',
      apiPath: '/api/growth/calc/campaign-roi',
      category: '营销工具',
      description: '算活动的投入产出，连同 GMV、转化率、客单价和退货率一起看',
      fields: [
        field('currency', 'ad_spend', '广告投入（元）'),
        field('currency', 'gmv', '活动 GMV（元）'),
        optionalField('number', 'return_rate', '退货率（%）', { placeholder: '默认 5%' }),
      ],
    },
    {
      id: 'commission-calc',
      type: 'calculator',
      name: '佣金结算计算器',
      icon: '💰',
      agent: 'finance',
      apiPath: '/api/finance/calc/commission',
      category: '财务工具',
      description: '品牌 GMV 乘佣金率，计入平台扣点和税费，算出当月服务费',
      fields: [
        field('currency', 'gmv', '月度 GMV（元）'),
        field('number', 'commission_rate', '佣金比例（%）', { placeholder: '如 8' }),
        optionalField('currency', 'fixed_fee', '固定服务费（元/月）', { default: 0 }),
        optionalField('number', 'platform_rate', '平台扣点（%）', { placeholder: '如 5' }),
      ],
    },
    {
      id: 'iit',
      type: 'calculator',
      name: '个税计算器',
      icon: '🧾',
      agent: 'finance',
      apiPath: '/api/finance/calc/iit',
      localScript: 'calc_iit',
      category: '财务工具',
      fields: [field('currency', 'salary', '税前月薪（元）')],
    },
    {
      id: 'monthly-report-gen',
      type: 'doc-generator',
      name: '月度运营报告',
      icon: '📋',
      agent: 'growth',
      apiPath: '/api/growth/ai/monthly-report',
      category: '报告工具',
      description: '汇总 GMV、转化率、客服和内容数据，写成给品牌方的月报',
      fields: [
        field('text', 'brand_name', '品牌名称'),
        field('text', 'month', '月份', { placeholder: '如 2026-03' }),
      ],
    },
  ],

  workflows: [
    {
      id: 'auto_cs_loop',
      name: 'L1 AI Copilot 客服',
      icon: '🤖',
      description: '读新消息→识别意图→查 ERP 订单→话术进剪贴板→客服发送，每条回复省 1 分钟以上',
      mode: 'sequential',
      deliverable: '已放进剪贴板的回复话术，客服看过后一次粘贴发出',
      successCriteria: [
        '意图识别准确率不低于 90%',
        '首次响应不到 10 秒',
        '订单、库存和物流取自 ERP 实时数据',
      ],
      steps: [
        step('listen', 'cs.cs_consultant', '消息监听', {
          goal: '读取各店铺客服窗口里还没回的消息',
          successCriteria: ['只读消息，不动聊天记录和店铺设置', '同一买家连发的几条合并处理'],
          profitImpact: saves('不用来回切换店铺窗口，每人每天省 1 小时'),
        }),
        step('classify', 'cs.cs_consultant', '意图识别', {
          goal: '分清买家在问尺码、催发货、要退款还是投诉',
          successCriteria: ['抽查 100 条，至少判对 90 条', '拿不准的标为人工处理'],
          profitImpact: saves('免去人工分拣和转接，每人每天省半小时'),
        }),
        step('erp_query', 'cs.cs_consultant', 'ERP 查询', {
          goal: '按买家账号调出订单、库存和快递进度',
          successCriteria: [
            '退款状态、运单号与 ERP 当前记录一致',
            '查不到订单就请买家补订单号，不猜',
          ],
          profitImpact: saves('不必再开 ERP 查单，每条咨询少花 40 秒'),
        }),
        step('generate', 'cs.cs_consultant', '话术生成', {
          goal: '用品牌的口吻写好回复，放进剪贴板',
          successCriteria: ['写明这一单的发货时间或退款进度', '不含极限词和站外联系方式'],
          profitImpact: saves('少打字，一条回复从 2 分钟缩到 20 秒'),
        }),
        step('send', 'cs.cs_consultant', '人工发送', {
          goal: '请客服核对话术，再粘贴发出',
          successCriteria: ['退款和赔付金额由客服确认过', '客服改过的话术存回品牌话术库'],
          profitImpact: avoids('发出前核对一眼，少为说错的承诺赔钱，每月 500-3000 元'),
        }),
      ],
      triggerPhrases: ['AI客服', 'Copilot', '话术', '千牛', '飞鸽'],
    },
    {
      id: 'erp_batch_ops',
      name: 'ERP 批量操作',
      icon: '🔗',
      description: '从 ERP 批量取回订单、库存和物流，与店铺后台逐单比对',
      mode: 'sequential',
      deliverable: '同步报告：成功、失败和异常订单的数量与明细',
      successCriteria: ['订单号、金额和数量与 ERP 100% 一致', '异常订单已标记，并通知到负责的客服'],
      steps: [
        step('connect', 'cs.cs_consultant', '连接 ERP', {
          goal: '确认每个品牌的 ERP 授权有效、店铺都已绑定',
          successCriteria: ['各品牌的授权到期日已列出', '没绑定的店铺逐个列出'],
          profitImpact: saves('不用逐店登录导表，每个品牌每天省 20 分钟'),
        }),
        step('sync', 'cs.cs_consultant', '数据同步', {
          goal: '取回上次同步后有变动的订单、库存和运单号',
          successCriteria: ['失败的批次重试过，仍失败的注明原因', '合单、拆单不重复计数'],
          profitImpact: saves('1000 单的导出整理，从 3 小时缩到 10 分钟'),
        }),
        step('validate', 'cs.cs_consultant', '数据校验', {
          goal: '挑出超卖、漏发和金额对不上的订单',
          successCriteria: ['可售库存为负的 SKU 全部列出', '快到发货时限还没有揽收记录的订单标红'],
          profitImpact: avoids('赶在超时前补发，每月少赔延迟发货 1000-5000 元'),
        }),
      ],
      triggerPhrases: ['ERP同步', '聚水潭', '旺店通', '批量同步'],
    },
    {
      id: 'cs_performance_collect',
      name: '客服绩效采集',
      icon: '📊',
      description: '把各品牌客服的接待量、响应时长和询单转化率放在同一口径下比较',
      mode: 'sequential',
      deliverable: '客服绩效报告：按品牌、客服和时段对比 KPI',
      successCriteria: ['在服务的品牌一个不漏', '响应时长、转化率和满意度只用一种算法'],
      steps: [
        step('collect', 'cs.cs_consultant', '数据采集', {
          goal: '取齐各店铺当月的接待记录和买家评价',
          successCriteria: ['每个子账号都对应到客服姓名', '机器人接待与人工接待分开统计'],
          profitImpact: saves('不用逐店下载报表，10 个品牌每月省 2 天'),
        }),
        step('analyze', 'cs.cs_consultant', '绩效分析', {
          goal: '找出询单流失最多的客服和时段',
          successCriteria: ['询单转化率只算售前接待', '流失的询单注明是嫌贵、缺货还是回复慢'],
          profitImpact: earns('询单转化率高 2-3 个点，一家店每月多卖 1-3 万'),
        }),
        step('report', 'cs.cs_consultant', '生成报告', {
          goal: '写明每名客服的得分、差距和下月要改的事',
          successCriteria: ['扣分项附聊天记录编号', '可直接拿来核算绩效奖金'],
          profitImpact: saves('主管做绩效表，从 1 天缩到 10 分钟'),
        }),
      ],
      triggerPhrases: ['客服绩效', '绩效报告', '客服KPI', '团队考核'],
    },
    {
      id: 'campaign_operation',
      name: '大促运营全链路',
      icon: '🎯',
      description: '从选品、投放、客服排班到活动结算，把一场大促排进一本作战手册',
      mode: 'sequential',
      deliverable: '大促作战手册：选品清单、投放计划、客服预案和结算明细',
      successCriteria: [
        '每个主推款都有 ROI 预估和备货风险',
        '投放预算按往期各渠道的数据拆分',
        '买家最常问的 10 个问题都有话术',
        '结算金额能追到每一笔订单',
      ],
      steps: [
        step('plan', 'growth.growth_consultant', '活动策划与选品', {
          goal: '选出主推款，定好到手价和备货量',
          successCriteria: ['到手价扣掉满减、扣点和退货后仍有毛利', '已核对平台的最低价和价保要求'],
          profitImpact: earns('主推款选准、备货够卖，一场多成交 5-20 万'),
        }),
        step('content', 'growth.content_creator', '内容与投放执行', {
          goal: '排好预热、开售和返场三段的素材与投放',
          successCriteria: ['每条素材都过了极限词检查', '每个渠道写明日预算和停投的 ROI'],
          profitImpact: saves('素材不再全部外包，一场省 0.5-2 万'),
        }),
        step('cs_ready', 'cs.cs_consultant', '客服备战与话术', {
          goal: '按往年咨询高峰排好班次，备齐话术',
          successCriteria: ['付尾款、价保和发货时间都有标准答复', '开售当晚的在岗人数按峰值安排'],
          profitImpact: avoids('开售当晚不漏回消息，一场少丢 1-5 万的单'),
        }),
        step('settle', 'finance.finance_accountant', '活动复盘与结算', {
          goal: '算清这一场的净成交、投放和服务费',
          successCriteria: ['等退货期过后再定净 GMV', '优惠券和赠品由谁承担逐项注明'],
          profitImpact: saves('与品牌方对账，从 5 天缩到半天'),
        }),
      ],
      triggerPhrases: ['大促', '618', '双十一', '活动运营'],
    },
    {
      id: 'monthly_settlement',
      name: '月度品牌服务结算',
      icon: '💰',
      description: '汇总客服和运营数据，按合同费率算出佣金，核好税率再给品牌方开票',
      mode: 'sequential',
      deliverable: '月度结算单：服务费明细、佣金算式和税务处理',
      successCriteria: [
        'GMV 和退款额能与品牌方的后台互相核对',
        '每笔佣金注明依据的合同费率条款',
        '开票项目和税率符合增值税规定',
      ],
      steps: [
        step('cs_data', 'cs.cs_consultant', '客服数据汇总', {
          goal: '汇总当月的接待量、SLA 达标率和扣罚',
          successCriteria: ['每笔 SLA 扣罚附工单号', '按坐席收费的品牌列出实际在岗天数'],
          profitImpact: saves('10 个品牌的工单汇总，从 1 天缩到 15 分钟'),
        }),
        step('ops_data', 'growth.growth_consultant', '运营数据汇总', {
          goal: '算出每家店的净 GMV，看是否够到下一档佣金',
          successCriteria: ['跨月退款按合同约定的月份扣减', '达到阶梯佣金的店铺单独列出'],
          profitImpact: earns('不漏算阶梯佣金，每个品牌每月多收 0.3-1 万'),
        }),
        step('commission', 'finance.finance_accountant', '佣金与费用核算', {
          goal: '按合同算出佣金、固定服务费和代垫款',
          successCriteria: ['保底、封顶和退款退佣逐条核对过', '代垫的推广费不混进服务费'],
          profitImpact: avoids('避免少算佣金、漏收垫款，每月 0.2-1 万'),
        }),
        step('tax', 'finance.tax_consultant', '税务合规检查', {
          goal: '核对服务费、代垫款和主播报酬怎么缴税',
          successCriteria: ['一般纳税人的服务费按 6% 开票', '付给个人主播的报酬已代扣个税'],
          profitImpact: avoids('避免漏报收入和漏扣个税，一年少补 1-5 万'),
        }),
      ],
      triggerPhrases: ['月度结算', '佣金核算', '服务费结算'],
    },
    {
      id: 'brand_onboarding',
      name: '品牌入驻全流程',
      icon: '🏪',
      description: '先算这个品牌接了赚不赚钱，再谈合同、配客服、排首月内容',
      mode: 'sequential',
      deliverable: '品牌入驻包：评估结论、合同要点、客服配置、内容计划和首月 KPI',
      successCriteria: [
        '盈亏平衡点计入了 Copilot 省下的人力',
        '佣金基数和费率只有一种读法',
        '承诺的 SLA 与配得起的客服人数相符',
        '首月内容铺到 3 个以上渠道',
      ],
      steps: [
        step('assess', 'sales.sales_consultant', '品牌评估与盈亏测算', {
          goal: '算出这个品牌每月卖多少，佣金才够付工资',
          successCriteria: ['用近 6 个月的净 GMV 和退货率测算', '写明低于多少 GMV 就不接'],
          profitImpact: avoids('不接佣金养不起客服的品牌，每月少亏 1-3 万'),
        }),
        step('contract', 'legal.contract_reviewer', '合同审查与签署', {
          goal: '写清代运营合同里的佣金、账号和解约条款',
          successCriteria: ['写明佣金是否扣除退款和优惠券', '解约后店铺账号和库存的交接有期限'],
          profitImpact: avoids('解约时不被拖欠佣金，一个品牌 3-10 万'),
        }),
        step('cs_setup', 'cs.cs_consultant', '客服团队配置', {
          goal: '定好坐席和班次，建起这个品牌的话术库',
          successCriteria: ['尺码表、成分表和售后政策已录入', '试接待 50 条，首响达到合同的 SLA'],
          profitImpact: saves('与同类目品牌共用客服，每月少招 1-2 人'),
        }),
        step('content', 'growth.content_strategist', '内容规划与排期', {
          goal: '排出首月的短视频、笔记和直播场次',
          successCriteria: ['每条内容注明渠道、主推款和发布日', '带购物链接的种草内容标明「广告」'],
          profitImpact: earns('入驻当月就有内容带货，多成交 2-8 万'),
        }),
      ],
      triggerPhrases: ['品牌入驻', '新品牌', '品牌接入', '入驻流程'],
    },
    {
      id: 'complaint_escalation',
      name: '消费者投诉升级处理',
      icon: '🔥',
      description: '先分清责任在谁，再定赔付和回复，赶在平台判责之前了结',
      mode: 'sequential',
      deliverable: '投诉处理方案：责任判定、合规意见、赔付办法和回复模板',
      successCriteria: [
        '责任判定引用平台规则和《消费者权益保护法》',
        '在合法的赔付办法中选花费最少的',
        '回复模板不用改就能发',
      ],
      steps: [
        step('intake', 'cs.cs_consultant', '投诉受理与分类', {
          goal: '弄清买家的诉求和平台给的举证期限',
          successCriteria: ['聊天记录、订单和物流轨迹已留存', '举证截止时间写在最前面'],
          profitImpact: avoids('不因超时没举证被直接判退，每单 100-1000 元'),
        }),
        step('liability', 'legal.civil_lawyer', '责任判定与合规审查', {
          goal: '判断责任在商家、快递还是买家',
          successCriteria: ['说明是否构成欺诈、要不要退一赔三', '食品类另查是否适用价款十倍的赔偿'],
          profitImpact: avoids('不把普通瑕疵当欺诈赔三倍，每单少付 500 元以上'),
        }),
        step('solution', 'cs.cs_consultant', '解决方案与话术', {
          goal: '定下退款、换货或补偿，写好给买家的回复',
          successCriteria: ['补偿金额在品牌方授权以内', '不拿补偿换买家删差评'],
          profitImpact: avoids('店铺不被判责扣分，赶得上大促报名，一场 1-5 万'),
        }),
        step('finance', 'finance.finance_accountant', '赔偿入账与记录', {
          goal: '记清这笔赔款由谁承担，计入当月结算',
          successCriteria: ['赔付单附订单号和付款凭证', '该由品牌方承担的转入月度结算单'],
          profitImpact: saves('垫付的赔款不再漏收，每月 500-3000 元'),
        }),
      ],
      triggerPhrases: ['投诉', '客诉', '升级处理', '消保', '平台介入'],
    },
  ],

  scenarios: [
    scenario('start_copilot', '开启 AI Copilot 客服', '🤖', {
      workflowId: 'auto_cs_loop',
      agentRole: '电商客服专家',
      prompt:
        '能不能先把话术备好，客服看一眼就发？请按我们的平台、每天的消息量和常见问题准备，缺什么先问我。',
      expectedOutcome: '待回消息和意图 + 订单与物流信息 + 剪贴板里的话术',
      profitImpact: saves('250 条消息少查单、少打字，每天省 5-6 小时'),
    }),
    scenario('brand_onboard', '新品牌入驻', '🏪', {
      workflowId: 'brand_onboarding',
      agentRole: '品牌BD专家',
      prompt:
        '有品牌想找我们代运营，佣金报几个点才不亏？请按品类、月销售额和要投入的人手来算，缺什么先问我。',
      expectedOutcome: '盈亏平衡点 + 佣金报价 + 合同要点 + 客服和内容安排',
      profitImpact: earns('签下月销 80 万的品牌，每月服务费 4-6 万'),
    }),
    scenario('campaign_roi', '大促 ROI 分析', '📊', {
      expert: 'growth.growth_consultant',
      workflowId: 'campaign_operation',
      prompt: '这场大促到底赚了没有？请按投放花费、成交额、退货率和毛利率来算，缺什么先问我。',
      expectedOutcome: '扣除退货后的 ROI + 各渠道盈亏 + 下一场的预算分配',
      profitImpact: earns('停掉亏本渠道，同样的预算多成交 10%-20%'),
    }),
    scenario('complaint', '客诉升级处理', '🔥', {
      workflowId: 'complaint_escalation',
      agentRole: '电商客服专家',
      prompt:
        '买家投诉要求赔偿，该怎么回？请按订单情况、投诉理由和平台的处理进度判断，缺什么先问我。',
      expectedOutcome: '该不该赔 + 要留的证据 + 赔付底线 + 回复话术',
      profitImpact: avoids('该退的退、不该赔的不赔，每单少付 500-2000 元'),
    }),
    scenario('settlement_check', '月度佣金核算', '💰', {
      workflowId: 'monthly_settlement',
      agentRole: '电商财务专家',
      prompt:
        '上个月的代运营佣金该收多少？请按成交额、退款额和合同约定的佣金基数来算，缺什么先问我。',
      expectedOutcome: '净 GMV 算式 + 应收佣金 + 合同依据',
      profitImpact: avoids('佣金基数有据可查，每月少被扣 0.3-1 万'),
    }),
    scenario('contract_review', '代运营合同审查', '📋', {
      expert: 'legal.contract_reviewer',
      prompt: '这份代运营合同能签吗？请审查我上传的合同，还没上传的话先提醒我。',
      expectedOutcome: '不利条款 + 替换条文 + 保底服务费的谈法',
      profitImpact: avoids('谈下保底服务费，避免白干 1-3 个月'),
    }),
    scenario('competitor_analysis', '竞品分析', '🔍', {
      expert: 'sales.sales_consultant',
      prompt:
        '竞品卖得更便宜，该怎么打？请按我们的产品、售价、毛利和竞品的链接来比，缺什么先问我。',
      expectedOutcome: '价格和卖点对比 + 竞品差评里的机会 + 主图和定价建议',
      profitImpact: earns('不跟着降价也能卖，每单多留 20-40 元毛利'),
    }),
  ],

  slashCommands: [
    command('/话术', '生成客服话术', '💬', { toolId: 'response-generator' }),
    command('/合规', '商品合规检查', '🔍', { toolId: 'product-compliance-check' }),
    command('/极限词', '极限词检查', '🚫', { toolId: 'extreme-words-check' }),
    command('/ROI', '活动 ROI 计算', '📈', { toolId: 'campaign-roi-calc' }),
    command('/佣金', '佣金结算计算', '💰', { toolId: 'commission-calc' }),
    command('/月报', '生成月度报告', '📋', { toolId: 'monthly-report-gen' }),
    command('/个税', '个税计算', '🧾', { toolId: 'iit' }),
    command('/SLA', 'SLA达标计算', '📊', { toolId: 'sla-calc' }),
  ],

  quickActions: [
    quickAction('start-copilot', '开启 AI Copilot', '🤖', '读新消息、查订单，把回复放进剪贴板', {
      workflowId: 'auto_cs_loop',
      cta: '立即开启',
    }),
    quickAction('new-brand', '新品牌入驻', '🏪', '评估、合同、客服和内容，3 天办完入驻', {
      workflowId: 'brand_onboarding',
      cta: '开始入驻',
    }),
    quickAction('monthly-settle', '月度结算', '💰', '按合同费率算佣金，出给品牌方的结算单', {
      workflowId: 'monthly_settlement',
      cta: '开始结算',
    }),
    quickAction('complaint-handle', '投诉处理', '🚨', '30 分钟分析出责任、赔付底线和回复', {
      workflowId: 'complaint_escalation',
      cta: '处理投诉',
    }),
  ],

  safetyRules: [
    rule(
      'complaint-escalation',
      '投诉自动升级',
      '买家提到投诉、12315 或消费者权益保护委员会',
      '立即转人工，并通知运营主管',
    ),
    rule(
      'high-value-refund',
      '大额退款审核',
      '单笔退款超过 500 元',
      '停止自动处理，等主管确认后再退',
    ),
    rule('vip-customer', 'VIP 客户专属', '买家等级为金卡及以上', '插到队首接待，使用专属话术'),
    rule('low-confidence', 'AI 信心不足', 'AI 信心低于 60%', '把回复标为「需人工确认」'),
    rule(
      'repeat-question',
      '重复提问检测',
      '买家连续两次问同一个问题',
      '升级处理，先用致歉话术回应',
    ),
    rule(
      'negative-sentiment',
      '负面情绪预警',
      '情绪评分低于 -0.6',
      '发出预警，先用安抚话术，再由人工接手',
    ),
    rule('legal-keywords', '法律关键词', '买家提到律师、法院或起诉', '立即转人工，并通知法务'),
    rule(
      'regulatory-keywords',
      '监管关键词',
      '买家提到工商、市场监管部门或消协',
      '立即转人工，并通知运营主管',
    ),
  ],
} satisfies SolutionDefinition;
