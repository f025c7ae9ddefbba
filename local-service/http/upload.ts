/*
 * Reads an uploaded file by handing the raw request bytes to a web `Response`, whose `formData`
 * does the multipart parsing.
 */
import { HttpError, type PublicRequest } from './routes.ts';

export interface Upload {
  name: string;
  type: string;
  bytes: Buffer;
  /** The form's other fields. */
  form: FormData;
}

/** The file in a multipart form. */
export async function uploadIn({ raw, req }: PublicRequest, field = 'file'): Promise<Upload> {
  // The boundary between the form's parts is named only in this header.
  const headers = { 'Content-Type': req.headers['content-type'] ?? '' };
  const form = await new Response(raw, { headers }).formData().catch(() => undefined);
  const file = form?.get(field);
  // A body that can't be parsed, a missing field and a field with plain text all end here.
  if (!form || !(file instanceof File)) throw new HttpError(422, '没有收到文件');
  return { name: file.name, type: file.type, bytes: Buffer.from(await file.arrayBuffer()), form };
}
