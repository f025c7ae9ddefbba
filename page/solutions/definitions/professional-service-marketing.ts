/*
 * Builds the content, lead and customer marketing solution as one object, assembled when the
 * module loads. Agents come first in the chain of references: tools name an agent key, and
 * workflow steps name an expert whose prefix is such a key. Slash commands and quick actions then
 * point at workflows by id, and some commands name a tool as well. Scenarios either name an expert
 * directly or pair a workflow id with an agent's display name. These links are plain strings
 * repeated across the sections, so renaming an id, key or display name means updating every place
 * that uses it.
 */
import { makeAgent } from '../../service/agents.ts';
import {
  command,
  earns,
  field,
  quickAction,
  rule,
  saves,
  scenario,
  select,
  step,
} from '../build.ts';
import type { SolutionDefinition } from '../records.ts';

/**
 * For example, `/评分` names the tool `lead-scorer` and the workflow `lead_nurture_funnel`, which
 * scenario `lead_scoring` and `quick-lead-score` also use. Step order carries meaning in
 * sequential workflows: `nurture` writes emails per score band, so `profile` must score first, and
 * `copy` needs the groups from `rfm`. Figures in the text also depend on each other. 80 human
 * hours are 4800 minutes, and 4800 / 30 gives `160x`. Five platforms with 4 pieces make the 20
 * drafts in `create`. The 15% reactivation target gives 15 of 100 customers in `strategy` and 30
 * of 200 in scenario `reactivation`.
 */
export default {
  id: 'professional-service-marketing',
  name: '专业服务机构智能营销方案',
  icon: '📣',
  color: '#7c3aed',
  tagline: '月成本 ¥160 替代 ¥16,000 外包团队 — 19+ 篇/周全渠道内容',
  description:
    '增长、线索和客户三位 AI 专家接力，替律所、会计所、咨询公司和 SaaS 厂商做完内容获客、线索培育、老客激活和渠道归因。第一个客户是我们自己：Kiv 的公众号文章、注册线索和投放预算，每周都由这套方案来管。',
  entrepreneurPurpose: '月成本 ¥160 实现 19+ 篇/周全渠道内容产出，替代 ¥16,000/月外包团队',
  profitMetrics: ['内容效率 120-480 倍', '线索培育人效翻 5 倍', 'RFM 激活复购率 +15-30%'],
  valueEquivalent: { humanHours: 80, kivMinutes: 30, acceleration: '160x' },
  localScripts: [],
  knowledgeCache: [],
  theme: { primary: '263 70% 50%', accent: '263 70% 50%' },
  enabledTabs: ['chat', 'tools', 'workflows', 'dashboard', 'knowledge-graph'],

  agents: [
    makeAgent('growth', 8009, '增长策略专家', '内容策划、选题排期、Newsletter、渠道 ROI 归因'),
    makeAgent('sales', 8008, '线索培育专家', '线索评分、BANT 认定、培育邮件序列'),
    makeAgent('cs', 8004, '客户激活专家', '沉睡客户分群、RFM 激活、满意度提升'),
  ],

  tools: [
    {
      id: 'content-calendar',
      type: 'doc-generator',
      name: '内容排期生成',
      icon: '📅',
      agent: 'growth',
      apiPath: '/api/growth/ai/content-calendar',
      description: '按行业和卖点排出一周选题，写明平台、体裁和发布日',
      fields: [
        field('text', 'industry', '行业', { placeholder: '如：律所/会计所/SaaS' }),
        field('text', 'platforms', '平台', { placeholder: '公众号,小红书,知乎,抖音' }),
        field('textarea', 'selling_points', '核心卖点'),
      ],
    },
    {
      id: 'lead-scorer',
      type: 'calculator',
      name: '线索评分器',
      icon: '📊',
      agent: 'sales',
      apiPath: '/api/sales/calc/lead-score',
      description: '按公司规模和互动程度打分，决定先给谁打电话',
      fields: [
        select('company_size', '公司规模', [
          ['micro', '微型（< 10 人）'],
          ['small', '小型'],
          ['medium', '中型'],
          ['large', '大型（> 200 人）'],
        ]),
        select('engagement', '互动程度', [
          ['high', '高（下载/试用/咨询）'],
          ['medium', '中（浏览/注册）'],
          ['low', '低（仅访问）'],
        ]),
      ],
    },
    {
      id: 'roi-calc',
      type: 'calculator',
      name: '渠道 ROI 计算器',
      icon: '📈',
      agent: 'growth',
      apiPath: '/api/growth/calc/channel-roi',
      description: '算出一个渠道的 ROI、单条线索成本和单个客户成本',
      fields: [
        field('text', 'channel', '渠道'),
        field('currency', 'spend', '投入（元）'),
        field('number', 'leads', '获取线索数'),
        field('number', 'conversions', '付费转化数'),
        field('currency', 'revenue', '带来收入（元）'),
      ],
    },
  ],

  workflows: [
    {
      id: 'weekly_content_pipeline',
      name: '每周内容生产流水线',
      icon: '📝',
      description: '从客户提问里选题→写长文→改成五个平台的版本→核对法条→编 Newsletter',
      mode: 'sequential',
      deliverable: '五个平台本周各 4 篇专业内容 + 1 期 Newsletter',
      successCriteria: [
        '公众号、知乎、小红书、抖音和视频号都有内容',
        '语气和称呼符合本机构的品牌规范',
        'Newsletter 打开率不低于 25%',
      ],
      steps: [
        step('topic', 'growth.content_strategist', '选题策划', {
          goal: '从客户常问的事和刚出的新规里，选出本周题目',
          successCriteria: [
            '每个题目对应一项收费服务',
            '至少一题赶上本月的申报期或新规施行日',
            '最近 8 周写过的角度不重复',
          ],
          profitImpact: earns('写客户肯花钱解决的问题，每月多 5-15 个咨询'),
        }),
        step('create', 'growth.content_creator', '内容批量生成', {
          goal: '把每个题目写成适合各平台的版本',
          successCriteria: [
            '法条和税率注明出处与施行日期',
            '不提胜诉率，不承诺结果，不贬低同行',
            'AI 生成的内容按规定加了标识',
          ],
          profitImpact: saves('20 篇稿子不外包，每周省约 4000 元'),
        }),
        step('newsletter', 'growth.newsletter_editor', 'Newsletter 编辑', {
          goal: '挑 3-5 条编成邮件，让老客户记得来问',
          successCriteria: [
            '标题写明影响谁，不超过 20 个字',
            '全文只放一个 CTA，如「预约 30 分钟咨询」',
            '文末留有退订链接',
          ],
          profitImpact: earns('每期唤回 1-3 位老客户，一单 0.5-3 万'),
        }),
      ],
      triggerPhrases: ['内容排期', '本周内容', '内容生产'],
    },
    {
      id: 'lead_nurture_funnel',
      name: '线索自动培育漏斗',
      icon: '📊',
      description: '补全线索资料→按 Fit+Intent+Timing 打分→分三档→发培育邮件→高分转销售',
      mode: 'sequential',
      deliverable: '线索评分报告 + 7-14 天培育邮件 + 高分线索跟进计划',
      successCriteria: ['注册到付费的转化率不低于 3%', '培育邮件打开率不低于 30%'],
      steps: [
        step('profile', 'sales.customer_analyst', '画像分析与评分', {
          goal: '分清谁合适、谁着急、谁只是来下载资料',
          successCriteria: [
            'Fit、Intent、Timing 三项分开计分',
            '高分线索按 BANT 列出还要问的预算和决策人',
            '同行、学生和求职者已剔除',
          ],
          profitImpact: earns('当天联系分数最高的两成线索，每月多签 1-3 单'),
        }),
        step('nurture', 'growth.newsletter_editor', '培育序列生成', {
          goal: '按分数档写好邮件，一封打消一个顾虑',
          successCriteria: [
            '前两封只讲案例和做法，第三封才谈报价',
            '点开报价页的线索，当天转给销售',
            '只发给同意接收的人',
          ],
          profitImpact: saves('不必逐个写信，每 100 条线索省 15-20 小时'),
        }),
      ],
      triggerPhrases: ['线索培育', '新注册', '线索评分'],
    },
    {
      id: 'customer_reactivation',
      name: '沉睡客户激活',
      icon: '🔔',
      description: '导出客户名单→RFM 分群→给每群找个回来的理由→写文案→跟踪回访',
      mode: 'sequential',
      deliverable: 'RFM 分群报告 + 各群激活方案 + 邮件、短信和推送文案',
      successCriteria: ['沉睡客户全部分进某一群', '激活率不低于 15%', '复购率提高 15% 以上'],
      steps: [
        step('rfm', 'growth.growth_consultant', 'RFM 分群分析', {
          goal: '按最近一次、次数和金额给老客户分群',
          successCriteria: [
            '沉睡多久按业务定：年审超过 13 个月，顾问超过 6 个月',
            '高价值客户列出上次办的事和经办人',
          ],
          profitImpact: earns('找回一个做年审的老客户，每年 1-5 万'),
        }),
        step('strategy', 'cs.cs_consultant', '激活策略设计', {
          goal: '给每一群客户定一个现在联系的理由',
          successCriteria: [
            '大客户由合伙人打电话，不进群发名单',
            '有投诉没解决的，先解决再谈业务',
            '优惠写明截止日和总成本',
          ],
          profitImpact: earns('100 个沉睡客户回来 15 个，多收 5-20 万'),
        }),
        step('copy', 'growth.content_creator', '多渠道文案生成', {
          goal: '写好各群的邮件、短信和推送',
          successCriteria: ['第一句就提到客户上次办的事', '短信不超过 70 个字，写明如何退订'],
          profitImpact: saves('三个渠道的文案不外包，一轮省 2000-5000 元'),
        }),
      ],
      triggerPhrases: ['沉睡客户', '流失客户', '客户激活', 'RFM'],
      estimatedTime: { human: '3 天', ai: '1.5 小时' },
      aiRate: 75,
    },
    {
      id: 'pricing_analysis',
      name: '竞品定价分析',
      icon: '💰',
      description: '收集同行报价→统一口径→六个维度对比→定三档价格→设计 A/B 测试',
      mode: 'sequential',
      deliverable: '竞品定价矩阵 + 三档定价方案 + A/B 测试设计',
      successCriteria: [
        '竞品不少于 5 家',
        '每档价格给出区间和理由',
        'A/B 测试写明样本量和停止条件',
      ],
      steps: [
        step('collect', 'growth.growth_consultant', '竞品数据采集', {
          goal: '收齐同行公开的套餐、单价和附加收费',
          successCriteria: ['每个价格附来源页面和日期', '按小时、按件和包年的换算成同一口径'],
          profitImpact: saves('免去两三天翻网页抄价格，省 1500-3000 元'),
        }),
        step('benchmark', 'sales.sales_strategist', '六维对标矩阵', {
          goal: '比价格、范围、时效、资质、交付物和售后',
          successCriteria: ['每一格写明依据，查不到的留空', '指出客户在意、同行又没做好的一项'],
          profitImpact: earns('拿得出强项就少打折，每单多留 5%-10%'),
        }),
        step('recommend', 'growth.growth_consultant', '定价方案与测试设计', {
          goal: '定出三档套餐的价格，再安排测试',
          successCriteria: [
            '最低一档扣掉工时后仍有三成毛利',
            '三档的差别客户一眼能看懂',
            '两组页面只有价格不同',
          ],
          profitImpact: earns('三档报价代替一口价，客单价高 10%-20%'),
        }),
      ],
      triggerPhrases: ['竞品定价', '定价分析', '价格策略', 'A/B定价'],
      estimatedTime: { human: '3 天', ai: '1 小时' },
      aiRate: 80,
    },
    {
      id: 'roi_attribution',
      name: '渠道 ROI 归因',
      icon: '📈',
      description: '汇总各渠道花费→对上线索来源→追到签约和回款→算 ROI→重分预算',
      mode: 'parallel',
      deliverable: '渠道 ROI 排名 + 归因报告 + 预算重分方案',
      successCriteria: [
        '在投的渠道一个不漏',
        '从曝光、线索、签约一直追到付款',
        '预算建议写到每个渠道加减多少元',
      ],
      steps: [
        step('aggregate', 'growth.growth_consultant', '数据汇总与归因', {
          goal: '给每笔到账的业务找到来源渠道',
          successCriteria: [
            '首次接触和最后接触的渠道都记下',
            '熟人转介绍单列，不算成广告的功劳',
            '成本计入写稿和接待的工时',
          ],
          profitImpact: saves('不用拼五六张后台报表，每月省 2 天'),
        }),
        step('optimize', 'growth.content_strategist', '预算优化建议', {
          goal: '定出下个月每个渠道加多少、减多少',
          successCriteria: ['签约周期长的渠道按 90 天回看，不急着停', '留出一成预算试新渠道'],
          profitImpact: saves('停掉只有点击没有签约的投放，每月省 0.3-1 万'),
        }),
      ],
      triggerPhrases: ['渠道ROI', '效果归因', '预算优化', '渠道分析'],
      estimatedTime: { human: '2 天', ai: '30 分钟' },
      aiRate: 85,
    },
  ],

  scenarios: [
    scenario('weekly_content', '本周内容排期', '📅', {
      expert: 'growth.content_strategist',
      prompt: '这周各个平台写什么？请按我们的业务、目标客户和在用的平台排期，缺什么先问我。',
      expectedOutcome: '5 个平台 × 4 篇选题 + 发布日期 + 1 期 Newsletter',
      profitImpact: saves('不请外包团队，每月省约 1.5 万元'),
    }),
    scenario('lead_scoring', '线索评分与培育', '📊', {
      workflowId: 'lead_nurture_funnel',
      agentRole: '线索培育专家',
      prompt: '手上的线索先打给谁，其余的怎么跟？请给我上传的线索名单评分，还没上传的话先提醒我。',
      expectedOutcome: '线索评分 + 今天要打的名单 + 培育邮件',
      profitImpact: earns('高分线索当天联系，成交率提高 20%-30%'),
    }),
    scenario('reactivation', '沉睡客户激活', '🔔', {
      expert: 'growth.growth_consultant',
      prompt:
        '很久没联系的老客户，怎么联系才不招人烦？请按买过的服务、金额和上次联系的时间分群，缺什么先问我。',
      expectedOutcome: 'RFM 分群 + 每群的联系理由 + 邮件和短信文案',
      profitImpact: earns('每 200 个老客户找回 30 个，多收 10-30 万'),
    }),
    scenario('pricing_review', '定价策略分析', '💰', {
      workflowId: 'pricing_analysis',
      agentRole: '增长策略专家',
      prompt: '我们的服务要不要降价？请按现在的报价、成交率和同行的价格分析，缺什么先问我。',
      expectedOutcome: '竞品对比 + 三档报价 + 测试办法',
      profitImpact: earns('拆成三档来卖，每单多留 0.5-1 万'),
    }),
    scenario('channel_roi', '渠道效果归因', '📈', {
      expert: 'growth.growth_consultant',
      prompt: '哪个渠道真带来了客户？请按各渠道的花费、线索数和成交额来算，缺什么先问我。',
      expectedOutcome: '单个客户成本 + ROI 排名 + 下月预算',
      profitImpact: saves('客户数不减，投放少花 20%-30%'),
    }),
  ],

  slashCommands: [
    command('/排期', '内容排期', '📅', {
      toolId: 'content-calendar',
      workflowId: 'weekly_content_pipeline',
    }),
    command('/评分', '线索评分', '📊', {
      toolId: 'lead-scorer',
      workflowId: 'lead_nurture_funnel',
    }),
    command('/ROI', '渠道ROI', '📈', { toolId: 'roi-calc', workflowId: 'roi_attribution' }),
    command('/激活', '沉睡客户激活', '🔔', { workflowId: 'customer_reactivation' }),
    command('/定价', '竞品定价分析', '💰', { workflowId: 'pricing_analysis' }),
  ],

  quickActions: [
    quickAction('quick-content-week', '本周内容排期', '📅', '排出五个平台这周的选题和发布日', {
      workflowId: 'weekly_content_pipeline',
      cta: '生成排期',
    }),
    quickAction('quick-lead-score', '线索评分', '📊', '给新线索打分，列出今天先打给谁', {
      workflowId: 'lead_nurture_funnel',
      cta: '开始评分',
    }),
    quickAction('quick-reactivate', '沉睡客户激活', '🔔', '给老客户分群，写好联系文案', {
      workflowId: 'customer_reactivation',
      cta: '开始激活',
    }),
    quickAction('quick-roi-report', '渠道 ROI 报告', '📈', '看哪个渠道带来了付款的客户', {
      workflowId: 'roi_attribution',
      cta: '生成报告',
    }),
    quickAction('quick-pricing', '竞品定价分析', '💰', '比 5 家同行的报价，定三档价格', {
      workflowId: 'pricing_analysis',
      cta: '开始分析',
    }),
  ],

  safetyRules: [
    rule(
      'brand-consistency',
      '品牌一致性检查',
      '生成的内容偏离品牌的语气或视觉规范',
      '橙色提示，标出不一致的地方并给出改法',
    ),
    rule(
      'competitor-mention',
      '竞品提及审查',
      '内容点了竞品的名，或作不公平的比较',
      '橙色警告，建议改用行业术语或通称',
    ),
    rule(
      'unsubscribe-alert',
      '退订率异常预警',
      '邮件退订率超过 2%，或投诉率超过 0.1%',
      '红色警告，暂停发送并查找原因',
    ),
    rule(
      'data-privacy',
      '数据隐私合规',
      '营销活动要收集个人信息，或给个人画像',
      '自动对照《个人信息保护法》检查',
    ),
    rule(
      'roi-negative',
      '负 ROI 渠道预警',
      '单个渠道的 ROI 连续 2 周低于 1',
      '橙色警告，建议暂停投放并分析原因',
    ),
    rule(
      'content-plagiarism',
      '内容查重检查',
      'AI 生成的内容与已发布内容相似度超过 30%',
      '橙色提示，标出重复段落并建议改写',
    ),
  ],
} satisfies SolutionDefinition;
