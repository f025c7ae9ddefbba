/**
 * Fixed tables behind the sales panel: funnel stages, kinds of events, call outcomes, nurture
 * steps and quick actions, with their labels. `classifyWorkflowEvent` uses the event table to turn
 * a workflow's free name into one of its keys. Order carries meaning: stages are displayed in
 * theirs, events are tried in theirs. The stage keys must match those of the pipeline answer,
 * where one that isn't found counts as 0.
 */
export const PIPELINE_STAGES = [
  { stage: 'qualification', label: '资格预审', color: 'info' },
  { stage: 'discovery', label: '需求发现', color: 'cyan' },
  { stage: 'proposal', label: '方案提案', color: 'violet' },
  { stage: 'negotiation', label: '商务谈判', color: 'warn' },
  { stage: 'closed_won', label: '已成交', color: 'good' },
] as const;

/** `words` in a workflow's name tell its type; the first that fits decides. */
export const SALES_EVENTS = {
  onboarding: { icon: '🎉', label: '客户接入触发', words: ['onboarding', '成交'] },
  icp_discovery: { icon: '🔍', label: '目标客户发现', words: ['discovery', '线索发现'] },
  call_coaching: { icon: '🎯', label: '通话复盘', words: ['coaching', '复盘'] },
  lead_intake: { icon: '🤖', label: 'AI 预资格审', words: ['intake', '预审'] },
  nurture: { icon: '🌱', label: '培育序列推进', words: ['nurture', '培育'] },
  call_tracked: { icon: '📞', label: '通话结果记录', words: ['call_tracking', '通话追踪'] },
  quote_gen: { icon: '📄', label: '个性化提案', words: [] },
};

/**
 * Follows the table's keys, so a new kind of event needs just an entry there, placed with care for
 * the order.
 */
export type SalesEventType = keyof typeof SALES_EVENTS;

/**
 * '培育后复盘' contains words of both `call_coaching` and `nurture`; the former stands higher and wins.
 * Upper and lower case differ. `quote_gen` has no words and so never matches by itself: it is the
 * result for names that fit nothing, the empty one included.
 */
export const classifyWorkflowEvent = (name: string): SalesEventType =>
  (Object.keys(SALES_EVENTS) as SalesEventType[]).find((type) =>
    SALES_EVENTS[type].words.some((word) => name.includes(word)),
  ) ?? 'quote_gen';

/**
 * The service may count outcomes that aren't listed here, so a lookup needs a fallback and must
 * not pick up inherited names such as `constructor`.
 */
export const CALL_OUTCOME_LABELS = {
  connected_interested: '有兴趣',
  connected_demo: '约演示',
  connected_later: '再联系',
  connected_referral: '转介绍',
  connected_rejected: '已拒绝',
  front_desk_blocked: '前台拦截',
  no_answer: '未接通',
  wrong_number: '号码错误',
};

/**
 * Keys of CALL_OUTCOME_LABELS, but typed as plain strings: renaming one there raises no type error
 * here.
 */
export const POSITIVE_OUTCOMES = ['connected_interested', 'connected_demo'];

/**
 * `field` names a figure in the nurture data; `as const` keeps it literal, so it can index
 * `NurtureStats`.
 */
export const NURTURE_STAGES = [
  { label: 'D1 白皮书', field: 'stage_d1' },
  { label: 'D3 视频', field: 'stage_d3' },
  { label: 'D7 活动', field: 'stage_d7' },
  { label: 'D14 优惠', field: 'stage_d14' },
] as const;

/** Each opens the chat with its request. */
export const SALES_QUICK_ACTIONS = [
  {
    type: 'icp_discovery',
    sign: '🔍',
    label: '发现线索',
    description: 'ICP 搜索+三级分流',
    request:
      '请帮我发现销售线索：先和我确认理想客户画像（ICP），再搜索目标客户，按匹配度分为三级并给出跟进建议。',
  },
  {
    type: 'outreach',
    sign: '📡',
    label: '三渠道触达',
    description: '人工/AI外呼/企微',
    request:
      '请为现有销售线索制定触达计划：哪些由人工跟进、哪些用 AI 外呼、哪些走企业微信，并各写一段开场话术。',
  },
  {
    type: 'call_tracked',
    sign: '📞',
    label: '记录通话',
    description: '结果回流优化模型',
    request:
      '我要记录一通销售电话。请依次问我客户名称、通话结果、客户异议和下一步安排，再整理成通话记录。',
  },
  {
    type: 'call_coaching',
    sign: '🎯',
    label: '通话复盘',
    description: 'AI 分析+话术优化',
    request:
      '请帮我复盘一通销售电话。我随后提供通话内容，请指出最需要改进的三点，并给出优化后的话术。',
  },
  {
    type: 'nurture',
    sign: '🌱',
    label: '查看培育',
    description: '温线索培育进度',
    request: '请汇总销售温线索的培育进度：各阶段有多少线索，哪些已经成熟、可以转回销售跟进。',
  },
  {
    type: 'quote_gen',
    sign: '📄',
    label: '生成提案',
    description: '个性化报价脚本',
    request: '请帮我写一份销售提案。先问我客户的背景、需求和预算，再生成个性化的方案与报价脚本。',
  },
];
