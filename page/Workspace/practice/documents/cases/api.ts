/*
 * Requests for legal cases and their files, with the schemas their answers are read by. The
 * exported types are inferred from those schemas, so a field is changed in one place. Both lists
 * are query options for `useQuery`; upload and download are plain functions that reject on failure
 * and leave showing it to the caller.
 */
import { downloadWithToast } from '#page/files/download.ts';
import { API_BASE } from '#page/service/address.ts';
import { queryOptions } from '#page/service/queries/query.ts';
import {
  formData,
  path,
  requestFile,
  requestJson,
  requestOk,
} from '#page/service/requests/request.ts';
import {
  dictionary,
  flag,
  list,
  number,
  record,
  text,
  withDefault,
  type Infer,
} from '#page/service/requests/schema.ts';

const LEGAL_API_BASE = `${API_BASE}/api/legal`;

/**
 * A case without a title gets a placeholder name, so that the picker has something to show.
 */
const legalCase = record({
  id: text,
  title: withDefault(text, '未命名案件'),
  status: text,
  client_name: text,
  demo: flag,
});

const attachment = record({
  id: text,
  file_name: withDefault(text, '未命名文件'),
  file_size_display: text,
  created_at: text,
  has_text: flag,
  category: text,
  category_label: text,
  description: text,
  ai_summary: text,
  ai_tags: list(text),
  mime_type: text,
});

const caseFiles = record({ attachments: list(attachment), category_counts: dictionary(number) });

export type LegalCase = Infer<typeof legalCase>;
export type CaseAttachment = Infer<typeof attachment>;
export type CaseFiles = Infer<typeof caseFiles>;

export const casesQuery = queryOptions({
  queryKey: ['case-documents', 'cases'],
  // Asks for 50 cases, latest update first; the first of them is the one the page opens with.
  queryFn: ({ signal }) =>
    requestJson(`${LEGAL_API_BASE}/cases`, list(legalCase, 'cases'), {
      query: { page_size: 50, sort_by: 'updated_at', sort_dir: 'desc' },
      signal,
    }),
  // A case without an id could be neither chosen nor used in a request path.
  select: (cases) => cases.filter(({ id }) => id),
});

/**
 * Start of the key of every attachments query, used to reload them after an upload whatever case
 * or category they are for.
 */
export const ATTACHMENTS_KEY = ['case-documents', 'attachments'];

/**
 * The case id stands at index 2 of the key, after the two parts of `ATTACHMENTS_KEY`.
 * `placeholderData` reads it by that position, so adding a part in front would break the
 * comparison.
 */
export const attachmentsQuery = (caseId: string, category: string | undefined) =>
  queryOptions({
    queryKey: [...ATTACHMENTS_KEY, caseId, category],
    queryFn: ({ signal }) =>
      requestJson(LEGAL_API_BASE + path`/cases/${caseId}/attachments`, caseFiles, {
        query: { category },
        signal,
      }),
    // The old rows stay while the category changes, but never stand under another case's name.
    placeholderData: (files, before) => (before?.queryKey[2] === caseId ? files : undefined),
  });

export const uploadCaseFile = (case_id: string, file: File) =>
  requestOk(`${LEGAL_API_BASE}/documents/upload`, {
    body: formData({ file, case_id, auto_recognize: 'true' }),
    refused: '上传失败',
  });

/**
 * Saves under the name shown in the list. A refused request throws before anything is saved.
 */
export async function downloadCaseAttachment({ id, file_name }: CaseAttachment): Promise<void> {
  const { blob } = await requestFile(LEGAL_API_BASE + path`/attachments/${id}/download`, {
    // Scans and recordings are large.
    timeoutMs: 300_000,
    refused: '下载失败',
  });
  await downloadWithToast(blob, file_name);
}
