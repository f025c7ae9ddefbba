/*
 * Supplies the solution record for Hong Kong accounting, tax and audit work, as static data built
 * through the helper functions. Thirteen workflows carry most of the content, each a short chain
 * of steps addressed to a `finance` or `legal` specialist. Scenarios reach that content in two
 * ways: some quote a `workflowId` with an `agentRole`, the others name an `expert` directly. Slash
 * commands either open a tool through `toolId` or carry just a description. The links are plain
 * strings, so ids, agent keys and role names have to stay in step across the sections.
 */
import { makeAgent } from '../../service/agents.ts';
import {
  avoids,
  command,
  earns,
  field,
  optionalField,
  optionalSelect,
  saves,
  scenario,
  select,
  step,
} from '../build.ts';
import type { SolutionDefinition } from '../records.ts';

/**
 * Two agents share the key `finance` and the number 8002, so that key cannot tell tax from audit;
 * their names and the step suffixes `hk_tax_advisor` and `hk_audit_specialist` do. The
 * `connected_persons_group` values are the strings `'false'` and `'true'`, and a non-empty string
 * is truthy in JavaScript, so compare the text. By the rates quoted for a corporation, 3,000,000
 * HKD of profit gives 165,000 + 165,000 = 330,000, against 495,000 at the flat 16.5% once a group
 * member has taken the lower band. Tools of type `document-ai` here declare `acceptTypes` in place
 * of `fields`.
 */
export default {
  id: 'hk-finance-tax',
  name: '香港財稅專業服務',
  icon: '🏦',
  color: '#3b82f6',
  tagline: '香港會計師事務所的 AI 專家團隊 — 稅務先行、跨境制勝',
  description:
    '首個同時涵蓋香港三套財務報告準則、轉移定價及全球最低稅的 AI 方案。財稅與法律專家熟悉《稅務條例》、會計及財務匯報局的檢查重點和 OECD 指引，由利得稅計算表、月結單整理、客戶盡職審查到核數師報告，都先備好初稿，再交會計師覆核。每位會計師可服務 3 倍客戶，全年收入翻倍。參考客戶：一間隸屬國際會計網絡的香港會計師事務所。',
  entrepreneurPurpose: '讓每位會計師服務 3 倍客戶，年創收翻倍，無需增加人手',
  profitMetrics: [
    '利得稅計算表 4h→25min，每月多服務 15-20 新客戶',
    '銀行月結單整理 3天→3分鐘，稅務調查不再熬夜',
    '轉移定價本地文件 5天→1天，一個稅務合夥人年省 60 工作日',
    'AML 客戶盡調 3h→10min，降低 AMLO 違規罰款風險',
  ],
  valueEquivalent: { humanHours: 40, kivMinutes: 180, acceleration: '800x' },
  status: 'available',
  localScripts: ['calc_hk_profits_tax', 'calc_hk_stamp_duty'],
  knowledgeCache: ['hk_tax_law', 'hk_transfer_pricing', 'hk_aml_kyc'],
  theme: { primary: '217 91% 60%', accent: '217 91% 60%', sidebarBg: '220 20% 7%' },
  enabledTabs: ['today', 'tax-filing', 'reports', 'tools', 'documents', 'chat', 'knowledge-graph'],

  traditional: true,
  askExpert: '問專家',
  shortName: '香港财税',
  knowledgeAgent: 'finance',
  homePage: 'hong-kong',
  keywords: ['香港', '香港会计', '利得税', '转移定价', 'hk'],
  quickStart: [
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
  agents: [
    makeAgent('finance', 8002, '香港稅務顧問', '利得稅申報、轉移定價、FSIE豁免、暫繳稅計算'),
    makeAgent('finance', 8002, '香港審計專家', 'HKFRS/HKPBE/HKSMEFRS三準則、AFRC質檢、審計底稿'),
    makeAgent(
      'legal',
      8003,
      '香港法律顧問',
      '公司法(Cap.622)、僱傭條例(Cap.57)、合同法、私隱條例、商業糾紛',
    ),
  ],

  tools: [
    {
      id: 'hk-profits-tax',
      type: 'calculator',
      name: '利得稅快速估算',
      icon: '🧮',
      agent: 'finance',
      apiPath: '/api/finance/hk/profits-tax/quick-estimate',
      description: '按兩級稅率估算利得稅：首 200 萬港元 8.25%，其餘 16.5%，30 秒有結果',
      fields: [
        field('text', 'company_name', '公司名稱'),
        field('text', 'period', '財政年度', { default: '2024/25' }),
        field('currency', 'accounting_profit', '帳面稅前利潤（HKD）'),
        select('entity_type', '實體類型', [
          ['corporation', '有限公司（8.25%/16.5%）'],
          ['partnership', '合夥/獨資（7.5%/15%）'],
        ]),
        optionalSelect(
          'connected_persons_group',
          '集團已有成員享受優惠稅率',
          [
            ['false', '否（可享兩級稅率）'],
            ['true', '是（按標準稅率計算）'],
          ],
          { default: 'false' },
        ),
      ],
    },
    {
      id: 'hk-bank-stmt',
      type: 'document-ai',
      name: '銀行月結單解析',
      icon: '🏦',
      agent: 'finance',
      apiPath: '/api/finance/hk/bank-stmt/parse-csv',
      description: '識別 22 個香港銀行品牌的月結單，提取逐筆交易並標示可疑項目，3 天→3 分鐘',
      acceptTypes: ['.csv', '.xlsx', '.txt'],
    },
    {
      id: 'hk-aml-screen',
      type: 'calculator',
      name: 'AML 客戶快速篩查',
      icon: '🛡️',
      agent: 'legal',
      apiPath: '/api/finance/hk/aml/screen',
      description: '比對聯合國、OFAC、歐盟及香港制裁名單，按 AMLO Cap.615 評估 PEP 及地區風險',
      fields: [
        field('text', 'entity_name', '客戶姓名/公司名稱'),
        select('entity_type', '客戶類型', [
          ['company', '公司/機構'],
          ['individual', '個人'],
          ['trust', '信托'],
        ]),
        field('text', 'jurisdiction', '司法管轄區（ISO代碼）', { default: 'HK' }),
        optionalField('text', 'business_nature', '業務性質（可選）'),
        optionalField('text', 'incorporation_jurisdiction', '成立地（如 VG=BVI, KY=開曼）'),
      ],
    },
    {
      id: 'hk-tp-alp',
      type: 'document-ai',
      name: 'TP 可比性分析（CSV）',
      icon: '📊',
      agent: 'finance',
      apiPath: '/api/finance/tp/analyze-csv',
      description: '上傳可比公司 CSV（資料庫匯出或人手輸入）→四分位區間→判斷是否符合公平交易',
      acceptTypes: ['.csv', '.xlsx'],
    },
  ],

  workflows: [
    {
      id: 'hk_profits_tax_return',
      name: '利得稅申報全流程',
      icon: '🧮',
      description: '科目映射→由會計利潤調整至應評稅利潤→計算稅款及暫繳稅→擬備報稅表及離岸評估',
      mode: 'sequential',
      deliverable: 'BIR51/BIR52 利得稅計算表草稿，連同離岸利潤豁免意見',
      successCriteria: [
        '每項稅務調整均註明《稅務條例》條文',
        '有關連實體時，只有一家選用兩級稅率',
        '在報稅表限期或整批延期計劃的限期前備妥',
      ],
      steps: [
        step('collect_data', 'finance.hk_tax_advisor', '財務數據收集與科目映射', {
          goal: '把試算表科目對應到利得稅計算表',
          successCriteria: ['試算表與經審計財務報表總額相符', '承前稅務虧損與稅務局記錄一致'],
          profitImpact: saves('科目映射 1.5h→5min'),
        }),
        step('tax_calc', 'finance.hk_tax_advisor', '應評稅利潤及稅款計算', {
          goal: '由會計利潤計出應評稅利潤、稅款及暫繳稅',
          successCriteria: [
            '加回會計折舊，改為扣除折舊免稅額',
            '資本性收支及獲豁免利息已剔除',
            '已繳暫繳稅從本年度稅款中抵扣',
          ],
          profitImpact: saves('稅款計算 2h→10min，合夥人只需覆核'),
        }),
        step('bir_draft', 'finance.hk_tax_advisor', 'BIR51/BIR52 草稿及離岸評估', {
          goal: '填妥報稅表草稿，判斷有否利潤可作離岸申索',
          successCriteria: ['報稅表金額與計算表逐欄一致', '離岸申索附合約及履行地點的證據'],
          profitImpact: saves('報稅表及附表 30min→10min'),
        }),
      ],
      triggerPhrases: ['利得稅', '報稅表', 'BIR51', 'BIR52', 'profits tax'],
    },
    {
      id: 'hk_bank_stmt_ocr',
      name: '銀行月結單整理',
      icon: '🏦',
      description: '解析各銀行月結單→合併逐筆交易→標示可疑項目→對照賬簿，準備稅務調查資料',
      mode: 'sequential',
      deliverable: '逐筆交易記錄表、可疑交易清單，以及應付稅務調查的準備報告',
      successCriteria: [
        '每個戶口的期初結餘加減交易後等於期末結餘',
        '稅務局查問的課稅年度沒有缺少月份',
        '沒有憑證的大額存款全部列出',
      ],
      steps: [
        step('parse', 'finance.hk_tax_advisor', '月結單自動解析', {
          goal: '把不同銀行的月結單轉為同一格式的交易表',
          successCriteria: ['日期、摘要、存入、支出及結餘五欄齊全', '缺頁及重複月份已標示'],
          profitImpact: saves('人手輸入 3 天→3 分鐘'),
        }),
        step('cross_check', 'finance.hk_tax_advisor', '賬簿交叉核對 & 調查準備', {
          goal: '找出未入賬的存款，備妥向稅務局的解釋',
          successCriteria: [
            '未入賬存款分為營業收入、借款及私人款項',
            '每項解釋附發票、合約或轉賬記錄',
          ],
          profitImpact: avoids('避免補加稅，最高可達少徵稅款的 3 倍'),
        }),
      ],
      triggerPhrases: ['月結單', '銀行流水', '稅務調查', 'bank statement'],
    },
    {
      id: 'hk_aml_screening',
      name: 'AML 客戶盡調',
      icon: '🛡️',
      description: '制裁名單→PEP 及負面報道→司法管轄區風險→撰寫 CDD 報告並決定是否開戶',
      mode: 'sequential',
      deliverable: '按 AMLO Cap.615 附表 2 編寫的 CDD 報告及開戶建議',
      successCriteria: [
        '持有逾 25% 權益的實益擁有人全部識別',
        '每個疑似吻合的名字都註明確認或排除的理由',
        '高風險客戶經高級管理層批准才接納',
      ],
      steps: [
        step('screen', 'legal.civil_lawyer', '多層制裁及 PEP 篩查', {
          goal: '查核客戶、董事及實益擁有人是否在制裁或 PEP 名單上',
          successCriteria: ['中英文姓名及曾用名均已查核', '各份名單的版本及查核時間有記錄'],
          profitImpact: avoids('避免接納受制裁人士，被銀行凍結戶口'),
        }),
        step('cdd_report', 'legal.civil_lawyer', 'CDD 報告生成及開戶決定', {
          goal: '寫明客戶風險，提出接納、補件或拒絕',
          successCriteria: [
            '開戶目的及資金來源有文件支持',
            '註明記錄須在業務關係結束後保存至少 5 年',
          ],
          profitImpact: avoids('避免紀律罰款，TCSP 持牌人最高可罰 50 萬港元'),
        }),
      ],
      triggerPhrases: ['AML', '客戶盡調', '制裁名單', 'PEP', '打擊洗錢', '開戶審查'],
    },
    {
      id: 'tp_comparable_analysis',
      name: 'TP 可比性分析',
      icon: '📊',
      description: '篩選獨立可比公司 + 營運資金調整→計算四分位區間→判斷利潤率是否符合公平交易',
      mode: 'parallel',
      deliverable: '按 OECD 附件二格式編寫的公平交易報告，含四分位區間及營運資金調整',
      successCriteria: [
        '可比公司的職能及風險與受測方相若',
        '被剔除的公司逐一列明原因',
        '利潤率在區間以外時，列出所需調整金額',
      ],
      steps: [
        step('search', 'finance.hk_tax_advisor', '可比公司搜索', {
          goal: '揀選與受測方業務相若的獨立公司',
          successCriteria: ['已剔除受集團控制的公司', '每家有最近 3 年的財務數據'],
          profitImpact: saves('可比公司篩選 2 天→1 小時'),
        }),
        step('alp_report', 'finance.hk_tax_advisor', 'IQR 計算及 ALP 結論', {
          goal: '計出四分位區間，對受測方利潤率下結論',
          successCriteria: [
            '註明採用成本加成率還是營業利潤率',
            '應收、應付及存貨差異已調整',
            '列出下四分位、中位數及上四分位',
          ],
          profitImpact: avoids('避免利潤被調高，另加最高一倍補加稅'),
        }),
      ],
      triggerPhrases: ['可比性分析', '可比公司', '公平交易', 'IQR', 'benchmarking'],
    },
    {
      id: 'bank_rec_investigation',
      name: '銀行月結單異常核查',
      icon: '🔍',
      description: 'OCR 解析月結單→與總賬逐筆匹配→歸類未達賬項→分析異常並列出問詢清單',
      mode: 'sequential',
      deliverable: '未達賬項分類表、異常交易報告，以及回覆稅務局查詢的範本',
      successCriteria: [
        '在途存款、未兌現支票及錯賬分開列示',
        '調整後銀行結餘與總賬結餘相差 0 元',
        '回覆範本的每個答案都有附件編號',
      ],
      steps: [
        step('ocr_parse', 'finance.hk_tax_advisor', '月結單 OCR 解析與賬簿匹配', {
          goal: '讀出掃描月結單，與總賬逐筆配對',
          successCriteria: ['讀不清的金額交人手確認', '一筆存款對應多張發票時列明組合'],
          profitImpact: saves('一個戶口全年對賬 2 天→10 分鐘'),
        }),
        step('anomaly_analysis', 'finance.hk_tax_advisor', '異常模式分析與問詢清單', {
          goal: '找出解釋不到的資金進出，列出要問客戶的問題',
          successCriteria: [
            '即日進出、循環轉賬及大額現金已標示',
            '每條問題寫明日期、金額及所需憑證',
          ],
          profitImpact: avoids('避免股東墊款被當作漏報營業額徵稅'),
        }),
      ],
      triggerPhrases: ['未達賬項', '銀行對賬', '異常交易', '稅局查詢', 'bank reconciliation'],
    },
    {
      id: 'offshore_exemption_claim',
      name: '離岸豁免申請文件',
      icon: '🌏',
      description: '查明合約在哪裏磋商、簽訂及履行→判斷利潤來源地→擬備事先裁定申請及問卷答覆',
      mode: 'sequential',
      deliverable: '離岸豁免可行性報告、事先裁定申請草稿，以及稅務局問卷答覆範本',
      successCriteria: [
        '逐項列明賺取利潤的工作在哪裏進行',
        '外地股息、利息及出售收益另按 FSIE 判斷',
        '申請內容與合約、電郵及出入境記錄一致',
      ],
      steps: [
        step('source_analysis', 'finance.hk_tax_advisor', '業務來源地分析', {
          goal: '判斷每類利潤源自香港還是外地',
          successCriteria: ['買賣合約的磋商及簽訂地點有證據', '香港員工參與的工序如實列出'],
          profitImpact: earns('獲接納的離岸利潤，稅率由 16.5% 降至 0%'),
        }),
        step('ruling_draft', 'legal.civil_lawyer', 'Advance Ruling 申請函及 IRD 問卷', {
          goal: '草擬事先裁定申請函，預備問卷答覆',
          successCriteria: ['申請函載明交易各方、安排及所涉條文', '問卷每題都有附件支持'],
          profitImpact: saves('申請函及問卷 5 天→半天'),
        }),
      ],
      triggerPhrases: ['離岸豁免', '離岸利潤', '利潤來源地', 'FSIE', 'advance ruling'],
    },
    {
      id: 'transfer_pricing_doc',
      name: '轉移定價本地文件',
      icon: '📋',
      description: '列出關聯交易→分析功能、資產及風險（FAR）→選定定價方法→撰寫本地文件',
      mode: 'sequential',
      deliverable: '符合《稅務條例》第 58C 條及 OECD 附件二的本地文件，英文正文附中文摘要',
      successCriteria: [
        '已按規模及關聯交易金額核對豁免門檻',
        '在會計期結束後 9 個月內備妥',
        '關聯交易金額與財務報表附註相符',
        '每類受控交易都有定價方法及可比結果',
      ],
      steps: [
        step('far_analysis', 'finance.hk_tax_advisor', '關聯交易識別與 FAR 分析', {
          goal: '列出關聯交易，分清各方的功能、資產及風險',
          successCriteria: [
            '每類交易註明對手方、所在地及全年金額',
            '合約所定風險與實際由誰承擔已對照',
          ],
          profitImpact: saves('訪談整理及 FAR 分析 2 天→3 小時'),
        }),
        step('local_file_draft', 'finance.hk_tax_advisor', '定價方法選擇與本地文件起草', {
          goal: '選定定價方法，寫成本地文件',
          successCriteria: ['說明為何不用其餘定價方法', '附可比公司名單及四分位區間'],
          profitImpact: saves('本地文件起草 3 天→5 小時'),
        }),
      ],
      triggerPhrases: ['轉移定價', '本地文件', '關聯交易', 'local file', 'transfer pricing'],
    },
    {
      id: 'hk_global_minimum_tax_readiness',
      name: '全球最低稅（Pillar Two）評估',
      icon: '🌐',
      description: '核對 7.5 億歐元收入門檻→計算各地有效稅率→計算補足稅→訂出申報及應對安排',
      mode: 'sequential',
      deliverable: 'Pillar Two 影響報告、QDMTT 申報清單及 90 日行動計劃',
      successCriteria: [
        '收入門檻按之前 4 個財政年度逐年測試',
        '每個司法管轄區的有效稅率與 15% 比較',
        '先測試過渡性國別報告安全港',
        '補足稅通知及報稅表的到期日已排入日程',
      ],
      steps: [
        step('threshold_etr', 'finance.hk_tax_advisor', '門檻分析與 ETR 計算', {
          goal: '確認集團是否受規管，計出各地有效稅率',
          successCriteria: ['成員實體與豁除實體已分開', '按較高稅率入賬的遞延稅項改以 15% 計算'],
          profitImpact: avoids('避免漏計補足稅及逾期申報的罰款'),
        }),
        step('qdmtt_strategy', 'finance.hk_tax_advisor', '補足稅計算與應對方案', {
          goal: '計出香港補足稅，比較可用的扣除及選擇',
          successCriteria: [
            '已扣除按薪酬及有形資產計算的實質活動收入',
            '核對香港補足稅有否在母公司所在地重複徵收',
          ],
          profitImpact: saves('首次影響評估 3 星期→3 天'),
        }),
      ],
      triggerPhrases: [
        'Pillar Two',
        '支柱二',
        '全球最低稅',
        'GloBE',
        'QDMTT',
        'HKMTT',
        '補足稅',
        '有效稅率',
      ],
    },
    {
      id: 'audit_report_generation',
      name: '審計報告生成（三套準則）',
      icon: '📄',
      description: '確認採用 HKFRS、私營企業準則或中小企準則→計算重要性→識別 KAM→擬備報告',
      mode: 'sequential',
      deliverable: '按 HKSA 700 擬備的獨立核數師報告草稿，公眾利益實體另載關鍵審計事項',
      successCriteria: [
        '採用中小企準則時，公司符合《公司條例》的資格',
        '意見類型與未更正錯報及審計證據相符',
        '持續經營存在重大不確定性時另設段落',
        '報告日期不早於董事批准財務報表當日',
      ],
      steps: [
        step(
          'standards_and_materiality',
          'finance.hk_audit_specialist',
          '準則確認與重要性水平計算',
          {
            goal: '確定適用準則，計出整體及執行重要性',
            successCriteria: [
              '所選基準及百分比附有理由',
              '執行重要性低於整體重要性',
              '列明明顯微小錯報的界線',
            ],
            profitImpact: saves('準則核對及重要性計算 3h→10min'),
          },
        ),
        step('kam_and_report', 'finance.hk_audit_specialist', 'KAM 識別與審計報告生成', {
          goal: '選出關鍵審計事項，擬備核數師報告',
          successCriteria: ['每項 KAM 說明原因及所做審計工作', '董事與核數師責任段落分開'],
          profitImpact: saves('報告初稿 1 天→30 分鐘'),
        }),
      ],
      triggerPhrases: [
        '審計報告',
        '核數師報告',
        'HKSA 700',
        'KAM',
        'HKFRS',
        '中小企準則',
        'audit report',
      ],
    },
    {
      id: 'aml_client_due_diligence',
      name: 'AML/KYC 客戶盡職調查',
      icon: '🔎',
      description: '核實身份 + 篩查制裁及 PEP 名單→綜合風險評級→CDD 報告及加強盡職審查措施',
      mode: 'parallel',
      deliverable: '正式 CDD 報告及風險評級（Low/Medium/High），高風險時附加強盡職審查措施',
      successCriteria: [
        '實益擁有人與重要控制人登記冊相符',
        '公司查冊結果註明查冊日期',
        '每項風險因素都有評分及理由',
        '高風險客戶的財富來源已經查證',
      ],
      steps: [
        step('identity_sanctions', 'finance.hk_tax_advisor', '身份核查與制裁/PEP 篩查（並行）', {
          goal: '核實客戶身份，同時比對制裁及 PEP 名單',
          successCriteria: ['控股架構追溯至最終的自然人', '同名人士以出生日期或國籍排除'],
          profitImpact: saves('身份核實及名單比對 2h→5min'),
        }),
        step('risk_cdd', 'legal.civil_lawyer', '綜合風險評級與 CDD 報告', {
          goal: '評定客戶的洗錢風險，寫成可供查核的報告',
          successCriteria: [
            '高風險地區、現金業務及代名人股東已計入',
            '按評級訂下下次覆核日期',
            '可疑交易交洗錢報告主任決定是否向 JFIU 舉報',
          ],
          profitImpact: avoids('避免因盡職審查不足而遭紀律處分'),
        }),
      ],
      triggerPhrases: ['KYC', 'CDD', 'EDD', '盡職調查', '實益擁有人', '風險評級', '新客戶接納'],
    },
    {
      id: 'afrc_quality_review',
      name: 'AFRC 質量管理評分準備',
      icon: '📊',
      description: 'HKSQM 1 八個組成部分 + HKSQM 2 項目質量覆核→差距評級→改善清單及行動計劃',
      mode: 'parallel',
      deliverable: 'AFRC 檢查差距分析報告、P0/P1/P2 改善清單及 90 日行動計劃',
      successCriteria: [
        'HKSQM 1 的 8 個組成部分逐一評分',
        '每項缺失指明所涉底稿或政策',
        'P0 項目有負責合夥人及完成日期',
        '已安排每年至少一次的制度評價',
      ],
      steps: [
        step('hksqm_assessment', 'finance.hk_audit_specialist', 'HKSQM 1+2 並行評估', {
          goal: '對照準則評估事務所制度及已完成的審計項目',
          successCriteria: ['抽查獨立性聲明及合夥人輪換記錄', '項目質量覆核人的資格及冷靜期已核對'],
          profitImpact: avoids('上市公司審計失當，罰款可達 1,000 萬港元或以上'),
        }),
        step('action_plan', 'finance.hk_audit_specialist', '差距清單與 SOP 起草', {
          goal: '把缺失排好先後，逐項草擬工作程序',
          successCriteria: ['每份 SOP 註明表格、負責人及生效日期', '訂明抽查執行情況的日期'],
          profitImpact: avoids('避免同一缺失在下次檢查再被指出'),
        }),
      ],
      triggerPhrases: ['AFRC', '會財局', 'HKSQM', '質量管理', '審計質素', '執業檢查'],
    },
    {
      id: 'hk_ipo_preparation',
      name: '港股 IPO 上市準備',
      icon: '📈',
      description: '核對主板或 GEM 上市條件→找出三年財務資料缺口→分析架構稅務→編製盡調清單',
      mode: 'sequential',
      deliverable: '上市適合性報告、財務資料缺口清單、盡調清單及保薦人簡介資料',
      successCriteria: [
        '主板的盈利、市值/收益等測試逐一計算',
        '往績記錄期內各年採用同一套會計準則',
        '最近經審計期末距上市文件日期不逾 6 個月',
        '內地業務已評估是否須向中國證監會備案',
      ],
      steps: [
        step('listing_conditions', 'finance.hk_tax_advisor', '上市條件評估與財務準備', {
          goal: '計出公司符合哪一項上市測試，列出財務缺口',
          successCriteria: [
            '非日常業務的收益已從盈利中剔除',
            '管理層及控制權的連續性已核對',
            '缺少審計的期間逐段列出',
          ],
          profitImpact: earns('承接上市前財務顧問，每宗約 50-150 萬港元'),
        }),
        step('structure_and_dd', 'legal.hk_legal_advisor', '架構稅務分析與盡調清單', {
          goal: '檢視重組架構的稅務，列出盡調所需文件',
          successCriteria: ['每個重組步驟註明印花稅及股權轉讓稅', '牌照、物業及訴訟文件各有負責人'],
          profitImpact: saves('盡調清單及文件索引 5 天→2 小時'),
        }),
      ],
      triggerPhrases: ['港股 IPO', '香港上市', '主板', 'GEM', '保薦人', '招股章程', '上市條件'],
    },
    {
      id: 'dual_listing_coordination',
      name: 'A+H 兩地上市協調',
      icon: '🔗',
      description: '調整 CAS 與 HKFRS 差異→對齊兩地業績公告→評估股息預扣稅及 VIE 架構合規',
      mode: 'sequential',
      deliverable: 'A+H 協調報告、財務差異調整表、跨境稅務建議及 VIE 合規評估',
      successCriteria: [
        '兩套準則下的淨利潤及淨資產逐項對賬',
        '業績及內幕消息在兩地同步披露',
        'VIE 只用於外資受限制的業務',
        '股息預扣稅按股東類別分別列明',
      ],
      steps: [
        step(
          'financial_reconciliation',
          'finance.hk_audit_specialist',
          'CAS→HKFRS 差異調整與披露對齊',
          {
            goal: '編製準則差異調整表，對齊兩地年報',
            successCriteria: [
              '長期資產減值轉回的差異已調整',
              '上市規則的關連人士與準則的關聯方分開列示',
            ],
            profitImpact: saves('差異調整表及披露核對 8 天→1 天'),
          },
        ),
        step('tax_and_structure', 'finance.hk_tax_advisor', '跨境稅務與架構合規評估', {
          goal: '計出股息及重組的跨境稅負，檢查架構合規',
          successCriteria: [
            '已核對稅務安排對持股比例及實益擁有人的要求',
            '重組涉及的內地間接股權轉讓已評估',
          ],
          profitImpact: earns('符合稅務安排時，股息預扣稅由 10% 降至 5%'),
        }),
      ],
      triggerPhrases: [
        'A+H',
        '兩地上市',
        'H 股',
        'CAS',
        '準則差異',
        'VIE',
        '股息預扣稅',
        'dual listing',
      ],
    },
  ],

  scenarios: [
    scenario('profits_tax_calc', '利得稅估算', '🧮', {
      expert: 'finance.hk_tax_advisor',
      prompt:
        '我公司今年的利得稅連暫繳稅要交多少？請按應評稅利潤、有沒有關連公司和已繳的暫繳稅計算，如有欠缺請先問我。',
      expectedOutcome: '應評稅利潤 + 兩級稅率算式 + 暫繳稅及繳款安排',
      profitImpact: saves('即場答覆客戶，1 小時→30 秒'),
    }),
    scenario('offshore_check', '離岸豁免初步評估', '🌏', {
      expert: 'finance.hk_tax_advisor',
      prompt:
        '我們的海外利潤可以申請離岸豁免嗎？請按接單、採購、簽約和付運的地點評估，如有欠缺請先問我。',
      expectedOutcome: '利潤來源地分析 + 勝算 + 所需證據 + 申請步驟',
      profitImpact: earns('如獲接納，每百萬最多省 16.5 萬'),
    }),
    scenario('bank_stmt_upload', '月結單整理（稅務調查)', '🏦', {
      workflowId: 'hk_bank_stmt_ocr',
      agentRole: '香港稅務顧問',
      prompt: '請整理我上載的銀行月結單，準備回覆稅務局的查詢；如未上載，請先提醒我。',
      expectedOutcome: '逐筆交易總表 + 可疑存款清單 + 給稅務局的解釋',
      profitImpact: saves('6 年月結單整理，3 星期→半天'),
    }),
    scenario('aml_screen', 'AML 客戶篩查', '🛡️', {
      workflowId: 'hk_aml_screening',
      agentRole: '香港法律顧問',
      prompt:
        '請替新客戶查制裁名單和 PEP，看看能否接納。客戶名稱、註冊地和實益擁有人如有欠缺，請先問我。',
      expectedOutcome: '名單比對結果 + 風險評級 + 尚欠文件 + 開戶建議',
      profitImpact: avoids('避免接錯客戶，遭 AMLO 紀律罰款'),
    }),
    scenario('tp_alp_check', 'TP 定價合規性', '📊', {
      workflowId: 'tp_comparable_analysis',
      agentRole: '香港稅務顧問',
      prompt:
        '我們和關連公司的定價，稅務局問起時站得住腳嗎？請按交易類型、金額和現時利潤率分析，如有欠缺請先問我。',
      expectedOutcome: '可比區間 + 現時利潤率位置 + 調整金額 + 答辯理據',
      profitImpact: avoids('避免事後調高利潤，補稅兼付補加稅'),
    }),
  ],

  slashCommands: [
    command('/利得稅', '利得稅估算', '🧮', { toolId: 'hk-profits-tax' }),
    command('/月結單', '銀行月結單解析', '🏦', { toolId: 'hk-bank-stmt' }),
    command('/AML', 'AML 客戶快速篩查', '🛡️', { toolId: 'hk-aml-screen' }),
    command('/TP', 'TP 可比性分析', '📊', { toolId: 'hk-tp-alp' }),
    command('/離岸', '離岸豁免評估', '🌏', { description: '啟動離岸豁免申請全流程' }),
    command('/轉移定價', '轉移定價文件', '📋', { description: '生成 TP 本地文件草稿' }),
  ],
} satisfies SolutionDefinition;
