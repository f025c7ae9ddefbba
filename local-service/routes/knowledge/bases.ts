/*
 * Lists two fixed knowledge bases under the name of the agent asked for, and accepts uploads to
 * them. An upload only raises a counter; the list adds that counter to the fixed number of
 * documents.
 */
import { accountMap } from '#local-service/core/records.ts';
import { HttpError, routes } from '#local-service/http/routes.ts';
import { uploadIn } from '#local-service/http/upload.ts';
import { roleOf } from '#local-service/chat/scenes/roles.ts';

/**
 * Judges by the end of the file name, not by the content.
 */
const READABLE = /\.(pdf|docx?|xlsx?|txt|md|csv)$/i;
const LIMIT_MB = 20;

const bases = [
  { key: 'library', name: '行业资料库', description: '法规、准则和办事指南', documents: 126 },
  { key: 'cases', name: '案例与模板', description: '过往项目、合同和报告模板', documents: 48 },
];

/** How many documents were added to each base. */
const added = accountMap<number>('knowledge-added');

export const knowledgeBaseRoutes = routes({
  'GET /admin/knowledge/list': (request) => {
    const agent = request.query.get('agent_id') ?? '';
    return {
      knowledge_bases: bases.map(({ key, name, description, documents }) => ({
        id: `${agent}-${key}`,
        name: `${roleOf(agent).name.replace(/(?:AI )?专家/, '')}${name}`,
        description: `${description}（演示）`,
        document_count: documents + (added(request)[`${agent}-${key}`] ?? 0),
      })),
    };
  },
  'POST /admin/knowledge/upload/{id}': async (request) => {
    const { name, bytes } = await uploadIn(request);
    if (!READABLE.test(name)) throw new HttpError(415, '不支持的文件类型');
    // Exactly 20 MB, or 20,971,520 bytes, still passes.
    if (bytes.length > LIMIT_MB * 1024 * 1024)
      throw new HttpError(413, `文件不能超过 ${LIMIT_MB} MB`);
    const counts = added(request);
    // The id from the address must be the agent-key id that the list gave out, or the list will
    // not find this count.
    counts[request.path.id] = (counts[request.path.id] ?? 0) + 1;
    return { success: true, name };
  },
});
