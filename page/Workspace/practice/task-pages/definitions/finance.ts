/*
 * Holds the finance tasks as plain data: headings, icons, ready-made prompts and the ids of
 * related workflows, scenarios and tools. The task id is the key by which a page finds its entry
 * after the sets are merged. Quick action prompts go to the chat when clicked, so their wording is
 * what gets asked. The ids are matched against the solution on display, which supplies the names,
 * icons and steps.
 */
import {
  ArrowLeftRight,
  BadgeCheck,
  BookOpen,
  Building2,
  CalendarCheck2,
  ChartCandlestick,
  ClipboardList,
  FileChartColumn,
  FileSpreadsheet,
  FlaskConical,
  Gauge,
  Landmark,
  Lightbulb,
  ListChecks,
  Network,
  Percent,
  Receipt,
  Rocket,
  ShieldCheck,
  Sprout,
  Store,
  TrendingUp,
  Upload,
  Users,
} from 'lucide-react';
import type { TaskPageDefinitions } from './records.ts';

/**
 * Keys must stay unique across the merged sets, because a later set replaces an entry with the
 * same key. Five of these keys also exist in the Hong Kong set, which wins there; `business-plan`
 * does not, so a Hong Kong solution shows the entry below. Quick actions appear in the order
 * written, but the order of ids has no effect. With tools `iit`, `vat` and `cit-quarterly`, a
 * solution that lists `vat` before `iit` and lacks the third shows `vat`, then `iit`. An empty id
 * list leaves out that section.
 */
export const financeTasks: TaskPageDefinitions = {
  bookkeeping: {
    title: '记账',
    description: '发票归集 → 凭证生成 → 科目核对，90% 的记账工作交给 AI 完成',
    icon: BookOpen,
    workflowIds: ['monthly_bookkeeping'],
    scenarioIds: [],
    toolIds: ['voucher-gen', 'iit', 'vat'],
    quickActions: [
      {
        label: '上传发票生成凭证',
        icon: Upload,
        prompt: '帮我识别本月发票，按业务类型归类并生成记账凭证，列明借贷科目、金额和税额',
      },
      {
        label: '批量录入银行流水',
        icon: Landmark,
        prompt: '帮我批量录入本月银行流水，逐笔匹配往来单位和会计科目，并列出无法匹配的款项',
      },
      {
        label: '核对科目余额',
        icon: ListChecks,
        prompt:
          '核对本月各会计科目的余额，检查试算是否平衡、总账与明细账是否一致，并标出余额异常的科目',
      },
    ],
  },
  invoices: {
    title: '发票',
    description: '发票验真、合规审查、进销项匹配，确保每一张发票都能放心入账',
    icon: Receipt,
    workflowIds: [],
    scenarioIds: ['invoice_check'],
    toolIds: ['vat'],
    quickActions: [
      {
        label: '批量验真',
        icon: BadgeCheck,
        prompt:
          '帮我批量查验发票真伪，核对发票号码、开票日期和金额，标出作废、红冲和重复报销的发票',
      },
      {
        label: '进销项匹配',
        icon: ArrowLeftRight,
        prompt: '分析本月进项与销项发票的品名、税率和金额是否匹配，指出进销不符的风险',
      },
      {
        label: '发票合规审查',
        icon: ShieldCheck,
        prompt:
          '检查这批发票的抬头、税号、税率和备注栏是否合规，列出不能抵扣或不能税前扣除的发票及原因',
      },
    ],
  },
  'tax-filing': {
    title: '报税',
    description: '按税种计算应纳税额，生成申报表所需数据，并在申报截止前及时提醒',
    icon: Landmark,
    workflowIds: ['monthly_bookkeeping'],
    scenarioIds: [],
    toolIds: ['iit', 'vat', 'cit-quarterly'],
    quickActions: [
      {
        label: '本月税务申报',
        icon: CalendarCheck2,
        prompt: '帮我准备本月增值税、个税等税种的申报，列出应纳税额和申报期限',
      },
      {
        label: '个税代扣代缴',
        icon: Users,
        prompt: '按累计预扣法计算本月应代扣的个税，并生成员工工资薪金的扣缴明细',
      },
      {
        label: '企业所得税预缴',
        icon: Building2,
        prompt: '计算本季度应预缴的企业所得税，并判断能否享受小型微利企业优惠',
      },
      {
        label: '附加税计算',
        icon: Percent,
        prompt:
          '根据本月实缴增值税计算附加税，分列城市维护建设税、教育费附加和地方教育附加，并说明适用的减免',
      },
    ],
  },
  reports: {
    title: '报表',
    description: '资产负债表、利润表、现金流量表 — AI 自动编制并校验勾稽关系',
    icon: FileChartColumn,
    workflowIds: ['monthly_bookkeeping'],
    scenarioIds: ['annual_audit'],
    toolIds: [],
    quickActions: [
      {
        label: '编制三大报表',
        icon: FileSpreadsheet,
        prompt: '帮我根据本期科目余额表编制资产负债表、利润表和现金流量表',
      },
      {
        label: '报表勾稽校验',
        icon: ListChecks,
        prompt: '校验资产负债表、利润表和现金流量表之间的勾稽关系，列出差异及可能的原因',
      },
      {
        label: '年审材料准备',
        icon: ClipboardList,
        prompt: '整理年度财务报表审计所需的材料清单，并提示审计师可能重点关注的异常事项',
      },
    ],
  },
  'tax-planning': {
    title: '税务筹划',
    description: '在合法合规的前提下，降低企业综合税负，每年可节税 3-30 万',
    icon: Lightbulb,
    workflowIds: ['tax_planning'],
    scenarioIds: ['tax_calc'],
    toolIds: ['iit', 'vat', 'cit-quarterly', 'stamp-tax'],
    quickActions: [
      {
        label: '测算当前税负',
        icon: Gauge,
        prompt: '帮我测算企业当前的增值税、企业所得税和综合税负率，并与同行业水平对比',
      },
      {
        label: '小微企业优惠',
        icon: Store,
        prompt:
          '分析我公司是否符合小型微利企业条件，列出可享受的企业所得税及其他税收优惠并测算节税金额',
      },
      {
        label: '研发加计扣除',
        icon: FlaskConical,
        prompt: '测算研发费用加计扣除能少缴多少企业所得税，说明可归集的费用范围和需留存备查的资料',
      },
      {
        label: '股权结构税务',
        icon: Network,
        prompt:
          '比较自然人直接持股、合伙企业持股和公司持股在分红与股权转让时各缴多少个税和企业所得税，并给出合规的架构建议',
      },
    ],
  },
  'business-plan': {
    title: '商业计划书',
    description: '融资 BP 撰写、IPO 板块评估、合规诊断，两周的工作三小时完成',
    icon: Rocket,
    workflowIds: ['bp_writing', 'capital_market_readiness', 'ipo_board_matching'],
    scenarioIds: ['bp_angel', 'bp_series_a', 'ipo_match'],
    toolIds: ['bp-wizard', 'bp-writer', 'ipo-board-match'],
    quickActions: [
      {
        label: '天使轮 BP 起草',
        icon: Sprout,
        prompt:
          '帮我起草一份天使轮商业计划书，请写明用户痛点、解决方案、市场规模、团队、毛利和现金流预测、融资金额和资金用途',
      },
      {
        label: 'A 轮 BP 写作',
        icon: TrendingUp,
        prompt:
          '帮我撰写 A 轮商业计划书，请突出已验证的商业模式、营收增长、毛利水平、单位经济模型和三年财务预测',
      },
      {
        label: 'IPO 板块评估',
        icon: ChartCandlestick,
        prompt:
          '请按公司近三年财报中的净利润、营收和研发投入，对照主板、科创板、创业板和北交所的上市条件，评估适合申报的板块',
      },
      {
        label: '股权架构税务',
        icon: Network,
        prompt:
          '分析融资和上市前股权架构调整涉及的个税和企业所得税，包括持股平台、股权激励和股份制改造',
      },
      {
        label: 'IPO 合规预检',
        icon: ShieldCheck,
        prompt: '检查公司在历史沿革、关联交易、同业竞争、税务和社保方面的上市障碍，并给出整改清单',
      },
    ],
  },
};
