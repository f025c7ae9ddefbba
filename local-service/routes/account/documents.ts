/*
 * Keeps an account's documents, separated by solution. `solutionRecords` does the storing,
 * filtering and adding of examples; what is added here is a document's own part: type, content and
 * time of change.
 */
import { hoursAgo } from '#local-service/core/records.ts';
import { routes, textOf } from '#local-service/http/routes.ts';
import { solutionRecords } from './solution-records.ts';

/**
 * `age` is in hours, so 75 is a little over three days.
 */
const examples: [type: string, title: string, age: number, content: string][] = [
  [
    'report',
    '示例制造有限公司月度经营简报',
    3,
    '一、经营概况\n本月营业收入 128.4 万元，毛利率 31.5%。\n\n二、需要关注\n账龄超过 90 天的应收账款 18.6 万元，建议本月内发函催收。',
  ],
  [
    'contract',
    '年度顾问服务合同（审查稿）',
    27,
    '第四条 付款：建议写明付款期限及逾期违约金。\n第七条 保密：建议约定合同终止后继续有效两年。\n第九条 争议解决：仲裁与诉讼只能择一，建议删去其一。',
  ],
  [
    'checklist',
    '新客户资料清单',
    75,
    '□ 营业执照副本\n□ 法定代表人身份证明\n□ 公司章程\n□ 最近一年的财务报表\n□ 已签署的委托协议',
  ],
];

/**
 * The examples come from a function, so their times count from the moment a solution is first
 * listed, not from the start of the program.
 */
const documents = solutionRecords<{ type: string; content: string; updatedAt: string }>(
  'account-documents',
  '文档不存在',
  () =>
    examples.map(([type, title, age, content]) => ({
      type,
      title,
      content,
      createdAt: hoursAgo(age),
      updatedAt: hoursAgo(age),
    })),
);

/**
 * `add` reads title and solution from the body itself and refuses an empty title, so only the
 * document's own members are passed. A missing type becomes `other`.
 */
export const accountDocumentRoutes = routes({
  'GET /api/v1/account/documents': (request) => ({ documents: documents.list(request) }),
  'POST /api/v1/account/documents': (request) =>
    documents.add(request, {
      type: textOf(request.body.doc_type) || 'other',
      content: textOf(request.body.content),
      updatedAt: new Date().toISOString(),
    }),
  'DELETE /api/v1/account/documents/{id}': (request) =>
    documents.records(request).remove(request.path.id),
});
