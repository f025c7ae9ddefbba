interface QuickStartStep {
  /** An emoji. */
  icon: string;
  title: string;
  desc: string;
}

export const QUICK_START_STEPS: Record<string, QuickStartStep[]> = {
  'investment-research': [
    {
      icon: '🌐',
      title: '宏观研判（第1步）',
      desc: '在「宏观」页运行四柱研判的第一步，判断当前市场是否适合加仓（BUY 或 CASH）。',
    },
    {
      icon: '📊',
      title: '选股研究（第2步）',
      desc: '在「机会池」页的标的卡片上点击「进入选股流程」，研究问题会自动填好。',
    },
    {
      icon: '🎯',
      title: 'Torva 五维评分',
      desc: '在「计算工具」页使用 Torva 评分计算器，从市场、创新、可扩展、护城河、安全边际五个维度为候选标的打分。',
    },
    {
      icon: '📄',
      title: '导出研报',
      desc: '流程分析完成后点击导出按钮，生成可打印的 PDF 或可演示的 PPTX 研报。',
    },
  ],
  'finance-tax-service': [
    {
      icon: '📋',
      title: '上传发票记账',
      desc: '从「记账」页进入对话并上传本月发票，AI 自动分类并生成记账凭证。',
    },
    {
      icon: '🧮',
      title: '税务申报计算',
      desc: '在「报税」页计算增值税、个人所得税和企业所得税的应纳税额，并核对申报期限。',
    },
    {
      icon: '📊',
      title: '生成财务报告',
      desc: '在「报表」页一键生成资产负债表、利润表和现金流量表，并校验勾稽关系。',
    },
    {
      icon: '🔍',
      title: '税务筹划',
      desc: '用「计算工具」页的计算器核对数字，或在对话中输入 /筹划 获取税务筹划方案。',
    },
  ],
  'law-firm': [
    {
      icon: '⚖️',
      title: '创建案件',
      desc: '在「案件」页打开案件看板，新建案件后在对话中上传证据材料，获得 IRAC 法律分析。',
    },
    {
      icon: '📋',
      title: '合同审查',
      desc: '从「合同」页发起审查，粘贴或上传合同，AI 标出风险条款并给出修改建议。',
    },
    {
      icon: '💰',
      title: '收费核算',
      desc: '在「收费」页按计时收费或风险代理计算律师费，并列出费用明细。',
    },
    {
      icon: '📄',
      title: '法律文书起草',
      desc: '在「文书」页选择起诉状、律师函等模板，由 AI 起草初稿；仲裁申请书可在对话中要求起草。',
    },
  ],
  'labor-dispatch': [
    {
      icon: '👷',
      title: '员工花名册',
      desc: '在「员工」页查看派遣员工看板，掌握人员变动和合同续签提醒。',
    },
    {
      icon: '💰',
      title: '月度薪资结算',
      desc: '从「薪资」页发起结算并上传考勤表，AI 计算代扣的个税、社保和实发工资。',
    },
    {
      icon: '🛡️',
      title: '合规检查',
      desc: '在「合规」页检查派遣比例（不超过 10%）、岗位三性和同工同酬。',
    },
    {
      icon: '⚖️',
      title: '纠纷应对',
      desc: '从「纠纷」页进入对话并描述争议经过，AI 测算补偿或赔偿金额（N、N+1、2N）并给出应对策略。',
    },
  ],
  'hk-finance-tax': [
    {
      icon: '📋',
      title: '帳務處理',
      desc: '在「帳務處理」頁上傳銀行月結單，AI 按 HKFRS 生成會計分錄並核對帳目。',
    },
    {
      icon: '🧮',
      title: '利得稅申報',
      desc: '在「報稅申報」頁計算利得稅、薪俸稅及物業稅；請留意四月的申報限期。',
    },
    {
      icon: '🌏',
      title: '跨境稅務規劃',
      desc: '在對話中請 AI 分析香港與內地避免雙重課稅安排的節稅空間，並評估轉移定價風險。',
    },
    {
      icon: '📊',
      title: 'HKFRS 財務報告',
      desc: '在「財務報表」頁編製三大報表，並檢查是否符合 HKFRS 披露要求。',
    },
  ],
};

export const DEFAULT_QUICK_START_STEPS: QuickStartStep[] = [
  { icon: '🚀', title: '从今日概览开始', desc: '点击本页的统计卡片，即可进入对应的模块。' },
  {
    icon: '⚡',
    title: '使用快捷操作',
    desc: '任务页「我要...」区域的按钮可直接发起常用的 AI 分析，无需输入。',
  },
  { icon: '🔧', title: '工具计算器', desc: '「计算工具」页的计算器可精确算出税费、赔偿或成本。' },
  {
    icon: '💬',
    title: 'Slash 命令',
    desc: '在任意对话输入框中输入 / 即可发起专业查询，如 /税率、/评分。',
  },
];
