/*
 * Reads an agent's knowledge bases from the admin service and uploads files into them. The list is
 * cached per agent; a finished upload raises the count in that same cache entry instead of
 * fetching the list again, so both must be given the same agent id.
 */
import { queryClient, queryOptions } from '#page/service/queries/query.ts';
import {
  formData,
  path,
  requestJson,
  requestOk,
  serviceUrl,
} from '#page/service/requests/request.ts';
import { list, mapped, number, optional, record, text } from '#page/service/requests/schema.ts';
import type { SolutionDefinition } from '#page/solutions/records.ts';

/**
 * Without a knowledgeAgent the id is cut at its first hyphen: 'law-firm' gives 'law', and an id
 * with no hyphen stays whole.
 */
export const knowledgeBaseAgentId = ({ id, knowledgeAgent }: SolutionDefinition): string =>
  knowledgeAgent ?? id.replace(/-.*/, '');

/**
 * Empty texts fall through to the second spelling, but the count uses ??, so a document_count of 0
 * stays 0 even beside a doc_count of 5.
 */
const knowledgeBaseSummary = mapped(
  record({
    id: text,
    kb_id: text,
    name: text,
    title: text,
    description: text,
    document_count: optional(number),
    doc_count: number,
  }),
  (base) => ({
    id: base.id || base.kb_id,
    name: base.name || base.title,
    description: base.description,
    document_count: base.document_count ?? base.doc_count,
  }),
);

const refused = (status: number, reason?: string) => reason ?? `HTTP ${status}`;

export const knowledgeBasesQuery = (agentId: string) =>
  queryOptions({
    queryKey: ['knowledge-bases', agentId],
    queryFn: ({ signal }) =>
      requestJson('/admin/knowledge/list', list(knowledgeBaseSummary, 'knowledge_bases', 'items'), {
        query: { agent_id: agentId, page_size: 20 },
        signal,
        refused,
      }),
  });

/** Sends one file and counts it in the list that is shown. */
export async function uploadKnowledgeFile(
  agentId: string,
  baseId: string,
  file: File,
): Promise<void> {
  await requestOk(path`/admin/knowledge/upload/${baseId}`, {
    body: formData({ file }),
    refused,
  });
  // With no list cached, bases is undefined and stays so, and the next fetch brings the new count.
  queryClient.setQueryData(knowledgeBasesQuery(agentId).queryKey, (bases) =>
    bases?.map((base) =>
      base.id === baseId ? { ...base, document_count: base.document_count + 1 } : base,
    ),
  );
}

export const editorAddress = (baseId: string): string =>
  serviceUrl(path`/developer/kb-studio/${baseId}/edit`);
