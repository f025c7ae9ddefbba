/*
 * Supplies the texts that the editor can start from: a fixed sample, and a report outline filled
 * in for one stock.
 */
import { formatDate } from '#page/ui/format/index.ts';
import { stockName, type SelectedStock } from '../../shared/navigation/nav-store.ts';

export const SAMPLE_DESIGN_MARKDOWN = `---
title: Kiv 季度报告
subtitle: 2025 Q4 业务回顾
---

# 本季度亮点

- 营业收入同比增长 32%
- 新增签约客户 48 家
- 客户续约率达到 94%

---

# 产品路线图

## 已完成

- 多位专家协同答复
- 报告一键导出

## 进行中

- 行业知识库扩充
- 业务流程自动化
`;

/**
 * The date is that of the call, so the same stock gives another text on another day.
 */
export const stockReportTemplate = (stock: SelectedStock): string => `---
title: ${stockName(stock)}投研报告
subtitle: 深度研究 · ${formatDate(Date.now())}
---

# 请先在「研究」工作流中完成分析

完成分析后，点击结果页底部的「生成 PPTX」按钮，
分析结论将自动填入此编辑器。

---

## 分析概要

（待填入）

## 估值区间

（待填入）

## 风险提示

（待填入）
`;
