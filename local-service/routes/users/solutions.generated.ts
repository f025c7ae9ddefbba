// Written by page/solutions/local-service-data.test.ts: run it with -u after changing a solution.

// prettier-ignore
export const SOLUTIONS = [
  {"id":"labor-dispatch","name":"劳务派遣一站式方案","tagline":"三个岗位的活一个老板管，人力成本省 60%","color":"#f59e0b"},
  {"id":"law-firm","name":"律所智能运营方案","tagline":"同样 5 个律师，年营收翻倍 — 人均创收提升 200%","color":"#3366cc"},
  {"id":"finance-tax-service","name":"财税专业服务解决方案","tagline":"统一派遣 AI 专家团队 — 记账报税、审计辅助、税务筹划、合规审查全链路","color":"#00d4aa"},
  {"id":"hk-finance-tax","name":"香港財稅專業服務","tagline":"香港會計師事務所的 AI 專家團隊 — 稅務先行、跨境制勝","color":"#3b82f6"},
  {"id":"construction-cost","name":"工程造价咨询方案","tagline":"一个造价师年产值翻 3 倍，审核更准利润更高","color":"#ea580c"},
  {"id":"clinic-respiratory","name":"健康顾问 AI 助理","tagline":"你的私人健康顾问——就医咨询、营养指导、健身训练、身体保健，一站全覆盖","color":"#16a34a"},
  {"id":"smb-operations","name":"中小企业运营方案","tagline":"四个人的活一个老板搞定，年省 40 万人力成本","color":"#8b5cf6"},
  {"id":"study-abroad-consulting","name":"留学咨询智能运营方案","tagline":"一个顾问服务 50 个学生 — 留学机构人效翻 5 倍","color":"#06b6d4"},
  {"id":"education-training","name":"教培机构经营方案","tagline":"国内教培招生与续费 — 人效翻 3 倍，退费率可控","color":"#6366f1"},
  {"id":"ecommerce-brand-service","name":"品牌电商全价值链方案","tagline":"5 人 TP 团队做出 20 人的产出，毛利率提升 20 个百分点","color":"#e11d48"},
  {"id":"insurance-operations","name":"保险公司智能运营方案","tagline":"综合成本率降 3 个点，续保率升 15%，团险签约快一倍","color":"#0891b2"},
  {"id":"investment-research","name":"投研机构智能方案","tagline":"研究员产出翻 10 倍，从 α 研究到合规发布全链路提速","color":"#d97706"},
  {"id":"professional-service-marketing","name":"专业服务机构智能营销方案","tagline":"月成本 ¥160 替代 ¥16,000 外包团队 — 19+ 篇/周全渠道内容","color":"#7c3aed"},
  {"id":"acquisition-growth","name":"并购增长方案","tagline":"买→换→赚：收购后 AI 替代 60-80% 人力，利润率跃升至 65%","color":"#1d4ed8"},
  {"id":"government-procurement","name":"政府采购与招投标方案","tagline":"采购合规零失误，标书效率翻 5 倍","color":"#1e40af"},
  {"id":"agriculture-tech","name":"农业技术服务方案","tagline":"农技推广效率翻 3 倍，补贴申报零遗漏","color":"#15803d"},
  {"id":"real-estate-management","name":"房地产经纪与物业方案","tagline":"经纪人产能翻 3 倍，物业投诉处理效率提升 80%","color":"#9333ea"},
  {"id":"ip-agency","name":"知识产权代理方案","tagline":"专利代理效率翻 5 倍，驳回率降到最低","color":"#0369a1"},
  {"id":"tax-agency","name":"税务代理方案","tagline":"税务师人效翻 3 倍，涉税风险零遗漏","color":"#b45309"},
  {"id":"pharmaceutical-compliance","name":"医药合规方案","tagline":"注册申报效率翻 3 倍，GMP 合规零死角","color":"#059669"},
  {"id":"logistics-supply-chain","name":"物流与供应链管理方案","tagline":"物流成本降 15%，供应链可视化实时追踪","color":"#0f766e"},
  {"id":"capital-markets","name":"资本市场服务解决方案","tagline":"一个方案覆盖上市公司全生命周期 — IPO辅导、并购重组、持续信披、再融资","color":"#b45309"},
  {"id":"oem-manufacturing","name":"OEM 制造业方案","tagline":"从代工厂到上市公司，法务、财务、人事、销售、客服五个岗位交给 AI，合规风险降 80%","color":"#64748b"},
  {"id":"legacy-erp-ai","name":"遗留系统 AI 化","tagline":"给用了多年的国产 ERP 加一层 AI，从老数据里查出错账和风险，系统不用换","color":"#475569"},
] as const;
