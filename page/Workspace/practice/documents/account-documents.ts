import { API_BASE } from '#page/service/address.ts';
import { path, requestSucceeds } from '#page/service/requests/request.ts';
import { listCache } from '#page/Workspace/shared/list-cache.ts';

export interface AccountDocument {
  id: string;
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

/** Where a law firm's cases and their files are. */
export const LEGAL_API_BASE = `${API_BASE}/api/legal`;

const cache = listCache<AccountDocument>('kiv_docs_');
export const readCachedDocuments = cache.read;
export const writeCachedDocuments = cache.write;

/** False when the service refused or could not be reached: the document is still there, and the user is to know. */
export async function deleteAccountDocument(solutionId: string, id: string): Promise<boolean> {
  const deleted = await requestSucceeds(path`/api/v1/account/documents/${id}`, {
    method: 'DELETE',
  });
  if (deleted) cache.drop(solutionId, id);
  return deleted;
}
