import {
  ArrowLeftRight,
  BadgeCheck,
  BookOpen,
  Calculator,
  ClipboardList,
  Earth,
  FileChartColumn,
  FileSpreadsheet,
  Gauge,
  Globe,
  House,
  Landmark,
  Lightbulb,
  ListChecks,
  Receipt,
  ShieldCheck,
  Upload,
  Users,
} from 'lucide-react';
import type { TaskPageDefinitions } from './records.ts';

/** Not a translation: these follow Hong Kong tax and reporting practice. */
export const taskPageDefinitionsHk: TaskPageDefinitions = {
  bookkeeping: {
    title: '帳務處理',
    description: '銀行月結單收集 → 會計分錄 → 科目核對，AI 為您完成 90% 的記帳工作',
    icon: BookOpen,
    workflowIds: [],
    scenarioIds: [],
    toolIds: [],
    quickActions: [
      {
        label: '上傳銀行月結單生成分錄',
        icon: Upload,
        prompt: '幫我根據本月銀行月結單，按 HKFRS 編製會計分錄，並列出未能確定性質的交易',
      },
      {
        label: '核對應收應付款項',
        icon: ArrowLeftRight,
        prompt: '核對會計帳上的應收及應付款項，編製帳齡分析，並標示逾期及對帳不符的項目',
      },
      {
        label: '校驗科目餘額',
        icon: ListChecks,
        prompt: '校驗本月試算表及各會計科目的餘額，找出與銀行結餘或明細帳不符之處',
      },
    ],
  },
  invoices: {
    title: '單據管理',
    description: '收集及整理商業收據與採購單據，按稅務局（IRD）要求進行合規審查',
    icon: Receipt,
    workflowIds: [],
    scenarioIds: [],
    toolIds: [],
    quickActions: [
      {
        label: '上傳並整理商業收據',
        icon: Upload,
        prompt: '幫我按日期、供應商及會計科目整理商業收據，並標示不可扣稅的開支',
      },
      {
        label: '核對採購單據完整性',
        icon: ListChecks,
        prompt: '核對採購訂單、送貨單、發票及付款紀錄是否齊全一致，並列出欠缺的單據',
      },
      {
        label: '單據合規審查（IRD 要求）',
        icon: ShieldCheck,
        prompt:
          '檢查單據是否符合《稅務條例》第 51C 條備存業務紀錄最少 7 年的要求，並列出須補充的資料',
      },
    ],
  },
  'tax-filing': {
    title: '報稅',
    description: '利得稅、薪俸稅、物業稅 — 計算應繳稅款、生成 IRD 申報資料、提醒截止日期',
    icon: Landmark,
    workflowIds: [],
    scenarioIds: [],
    toolIds: [],
    quickActions: [
      {
        label: '利得稅計算（Profits Tax 16.5%）',
        icon: Calculator,
        prompt:
          '幫我按 16.5% 稅率計算本課稅年度的利得稅及暫繳稅，列明稅務調整，並判斷是否適用兩級制稅率',
      },
      {
        label: '薪俸稅代扣核算',
        icon: Users,
        prompt:
          '核算僱員本課稅年度的薪俸稅，整理 IR56B 所需資料，並說明僱員離港時僱主須暫扣款項的規定',
      },
      {
        label: '物業稅申報準備',
        icon: House,
        prompt: '根據租金收入計算物業的應評稅淨值及物業稅，並列出報稅所需文件',
      },
      {
        label: '稅務豁免資格查詢',
        icon: BadgeCheck,
        prompt:
          '評估公司是否符合離岸利潤、外地收入豁免徵稅機制（FSIE）或其他稅務寬免的條件，並列出所需證明',
      },
    ],
  },
  reports: {
    title: '財務報告',
    description: '財務狀況表、損益表、現金流量表 — AI 按 HKFRS 編製並校驗勾稽關係',
    icon: FileChartColumn,
    workflowIds: ['audit_report_generation'],
    scenarioIds: [],
    toolIds: [],
    quickActions: [
      {
        label: '編制 HKFRS 三大報表',
        icon: FileSpreadsheet,
        prompt: '幫我根據試算表，按 HKFRS 編製財務狀況表、損益表及現金流量表',
      },
      {
        label: '報表勾稽校驗',
        icon: ListChecks,
        prompt: '校驗財務報表與附註之間的勾稽關係，列出差異及可能的原因',
      },
      {
        label: '年度審計材料準備',
        icon: ClipboardList,
        prompt: '整理年度法定審計所需的文件清單，並提示核數師可能關注的事項',
      },
    ],
  },
  'tax-planning': {
    title: '稅務規劃',
    description: '合法降低香港及跨境稅負，善用香港與內地避免雙重課稅安排（DTA），應對全球最低稅',
    icon: Lightbulb,
    workflowIds: [],
    scenarioIds: [],
    toolIds: [],
    quickActions: [
      {
        label: '稅負率測算與行業對標',
        icon: Gauge,
        prompt: '幫我測算公司的實際稅率，與同業水平比較，並分析差異的原因',
      },
      {
        label: 'HK/內地 DTA 稅務規劃',
        icon: Globe,
        prompt:
          '分析如何根據香港與內地的避免雙重課稅安排，降低股息、利息及特許權使用費的預扣稅，並說明申請居民身分證明書的條件',
      },
      {
        label: '轉移定價合規評估',
        icon: ArrowLeftRight,
        prompt:
          '評估關聯交易的利潤是否符合獨立交易原則，以及是否須為稅務局擬備總體檔案、分部檔案及國別報告',
      },
      {
        label: 'OECD 全球最低稅評估',
        icon: Earth,
        prompt: '評估集團是否受 15% 全球最低稅及香港最低補足稅影響，並估算須補繳的稅款',
      },
    ],
  },
};
