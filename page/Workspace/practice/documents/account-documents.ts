/*
 * Connects the account's documents to the shared offline list. `offlineList` is given the requests
 * for listing, posting and deleting plus a test for recognising a posted document, and returns the
 * hook and functions exported below. New documents enter through `createAccountDocument`, which
 * completes what the user wrote with a local id, times and source before adding it.
 */
import { path, requestChange, requestJson, requestOk } from '#page/service/requests/request.ts';
import { list, record, text } from '#page/service/requests/schema.ts';
import { makeLocalId } from '#page/service/local-id.ts';
import type { ListItem } from '#page/Workspace/shared/offline-list/list-cache.ts';
import { offlineList } from '#page/Workspace/shared/offline-list/offline-list.ts';

export interface AccountDocument extends ListItem {
  title: string;
  /** A key of `DOCUMENT_TYPE_STYLES`; the service may send others. */
  type: string;
  content: string;
  createdAt: string;
  updatedAt: string;
  /** "manual" when written here, else what produced the document. */
  source: string;
  solutionId: string;
}

/**
 * What the form supplies; the remaining fields are filled in by `createAccountDocument`.
 */
export type NewDocument = Pick<AccountDocument, 'title' | 'type' | 'content' | 'form'>;

const DOCUMENTS = '/api/v1/account/documents';
const timeoutMs = 15_000;

const accountDocument = record({
  id: text,
  title: text,
  type: text,
  content: text,
  createdAt: text,
  updatedAt: text,
  source: text,
  solutionId: text,
});

const documents = offlineList<AccountDocument>({
  cachePrefix: 'kiv_docs_',
  // Asks for at most 200 documents of one solution.
  list: (solution_id, signal) =>
    requestJson(DOCUMENTS, list(accountDocument, 'documents'), {
      query: { solution_id, limit: 200 },
      timeoutMs,
      signal,
    }),
  // Translates to the names the service expects, such as `doc_type` for `type`. The local id, the
  // times, the source and `form` are not sent.
  post: ({ title, type, content, solutionId }) =>
    requestChange(DOCUMENTS, accountDocument, {
      body: { title, doc_type: type, content, solution_id: solutionId },
      timeoutMs,
      refused: '文档未能保存',
    }),
  delete: (id) => requestOk(DOCUMENTS + path`/${id}`, { method: 'DELETE', timeoutMs }),
  // Title and type must be equal, but white space around the content is ignored: "First line" as
  // saved matches " First line\n" as written.
  isPostOf: (saved, { title, type, content }) =>
    saved.title === title && saved.type === type && saved.content.trim() === content.trim(),
});

/**
 * These are taken off the object and so run without `documents` as their `this`.
 */
export const useAccountDocuments = documents.useItems;
export const loadAccountDocuments = documents.load;
export const releaseAccountDocuments = documents.release;
export const deleteAccountDocument = documents.remove;

export function createAccountDocument(solutionId: string, written: NewDocument) {
  // Read once, so that both times of a new document are equal.
  const now = new Date().toISOString();
  return documents.add(solutionId, {
    ...written,
    id: makeLocalId('doc_'),
    createdAt: now,
    updatedAt: now,
    source: 'manual',
    solutionId,
  });
}
