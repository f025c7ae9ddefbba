// Written by page/solutions/local-service-data.test.ts: run it with -u after changing a solution.

// prettier-ignore
export const SOLUTIONS = [
  {"id":"labor-dispatch","name":"劳务派遣一站式方案","tagline":"三个岗位的活一个老板管，人力成本省 60%","color":"#f59e0b","team":["劳动法专家","薪酬财税专家","人力资源专家"]},
  {"id":"law-firm","name":"律所智能运营方案","tagline":"同样 5 个律师，年营收翻倍 — 人均创收提升 200%","color":"#3366cc","team":["诉讼分析专家","合同审查专家","律所财务专家"]},
  {"id":"finance-tax-service","name":"财税专业服务解决方案","tagline":"统一派遣 AI 专家团队 — 记账报税、审计辅助、税务筹划、合规审查全链路","color":"#00d4aa","team":["记账报税专家","审计分析专家","税务筹划专家","合规审查专家"]},
  {"id":"hk-finance-tax","name":"香港財稅專業服務","tagline":"香港會計師事務所的 AI 專家團隊 — 稅務先行、跨境制勝","color":"#3b82f6","team":["香港稅務顧問","香港審計專家","香港法律顧問"]},
  {"id":"construction-cost","name":"工程造价咨询方案","tagline":"一个造价师年产值翻 3 倍，审核更准利润更高","color":"#ea580c","team":["造价工程专家","取费审核专家","合同合规专家"]},
  {"id":"clinic-respiratory","name":"健康顾问 AI 助理","tagline":"你的私人健康顾问——就医咨询、营养指导、健身训练、身体保健，一站全覆盖","color":"#16a34a","team":["全科健康顾问医生","AI 健康教练"]},
  {"id":"smb-operations","name":"中小企业运营方案","tagline":"四个人的活一个老板搞定，年省 40 万人力成本","color":"#8b5cf6","team":["企业法务专家","企业财务专家","销售顾问","客服主管"]},
  {"id":"study-abroad-consulting","name":"留学咨询智能运营方案","tagline":"一个顾问服务 50 个学生 — 留学机构人效翻 5 倍","color":"#06b6d4","team":["留学规划顾问","留学费用顾问"]},
  {"id":"education-training","name":"教培机构经营方案","tagline":"国内教培招生与续费 — 人效翻 3 倍，退费率可控","color":"#6366f1","team":["国内升学与应试规划","学科辅导专家","教务财务专家"]},
  {"id":"ecommerce-brand-service","name":"品牌电商全价值链方案","tagline":"5 人 TP 团队做出 20 人的产出，毛利率提升 20 个百分点","color":"#e11d48","team":["电商客服专家","增长营销专家","品牌BD专家","电商财务专家","合规审查专家"]},
  {"id":"insurance-operations","name":"保险公司智能运营方案","tagline":"综合成本率降 3 个点，续保率升 15%，团险签约快一倍","color":"#0891b2","team":["理赔顾问","车险专家","保单服务专员","合规守卫","保险法务专家","保费财税专家","团险销售顾问"]},
  {"id":"investment-research","name":"投研机构智能方案","tagline":"研究员产出翻 10 倍，从 α 研究到合规发布全链路提速","color":"#d97706","team":["投资分析专家","财务审计专家","投资合规专家"]},
  {"id":"professional-service-marketing","name":"专业服务机构智能营销方案","tagline":"月成本 ¥160 替代 ¥16,000 外包团队 — 19+ 篇/周全渠道内容","color":"#7c3aed","team":["增长策略专家","线索培育专家","客户激活专家"]},
  {"id":"acquisition-growth","name":"并购增长方案","tagline":"买→换→赚：收购后 AI 替代 60-80% 人力，利润率跃升至 65%","color":"#1d4ed8","team":["投资分析专家","财务尽调专家","并购法律专家","渠道拓展专家","激活运营专家","HR 整合专家"]},
  {"id":"government-procurement","name":"政府采购与招投标方案","tagline":"采购合规零失误，标书效率翻 5 倍","color":"#1e40af","team":["采购合规专家","造价审核专家","财务核算专家"]},
  {"id":"agriculture-tech","name":"农业技术服务方案","tagline":"农技推广效率翻 3 倍，补贴申报零遗漏","color":"#15803d","team":["农业财税专家","农业合规专家"]},
  {"id":"real-estate-management","name":"房地产经纪与物业方案","tagline":"经纪人产能翻 3 倍，物业投诉处理效率提升 80%","color":"#9333ea","team":["房产法务专家","房产财务专家","物业客服专家"]},
  {"id":"ip-agency","name":"知识产权代理方案","tagline":"专利代理效率翻 5 倍，驳回率降到最低","color":"#0369a1","team":["专利代理专家","代理财务专家"]},
  {"id":"tax-agency","name":"税务代理方案","tagline":"税务师人效翻 3 倍，涉税风险零遗漏","color":"#b45309","team":["税务代理专家","税法合规专家"]},
  {"id":"pharmaceutical-compliance","name":"医药合规方案","tagline":"注册申报效率翻 3 倍，GMP 合规零死角","color":"#059669","team":["医药法规专家","医药财务专家"]},
  {"id":"logistics-supply-chain","name":"物流与供应链管理方案","tagline":"物流成本降 15%，供应链可视化实时追踪","color":"#0f766e","team":["物流法务专家","物流财务专家","物流客服专家"]},
  {"id":"capital-markets","name":"资本市场服务解决方案","tagline":"一个方案覆盖上市公司全生命周期 — IPO辅导、并购重组、持续信披、再融资","color":"#b45309","team":["IPO 顾问","财务尽调专家","税务顾问","资本市场律师","并购合同专家","投资分析师"]},
  {"id":"oem-manufacturing","name":"OEM 制造业方案","tagline":"从代工厂到上市公司，法务、财务、人事、销售、客服五个岗位交给 AI，合规风险降 80%","color":"#64748b","team":["企业法务","企业财务","人力资源","销售顾问","客服管理","投资分析"]},
  {"id":"legacy-erp-ai","name":"遗留系统 AI 化","tagline":"给用了多年的国产 ERP 加一层 AI，从老数据里查出错账和风险，系统不用换","color":"#475569","team":["企业财务","企业法务","人力资源","造价成本"]},
] as const;
