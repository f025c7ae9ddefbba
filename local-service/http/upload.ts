import { Refusal } from './routes.ts';

export interface Upload {
  name: string;
  type: string;
  bytes: Buffer;
}

/** The file in a multipart form. */
export async function uploadIn(raw: Buffer, contentType = ''): Promise<Upload> {
  const form = await new Response(raw, { headers: { 'Content-Type': contentType } })
    .formData()
    .catch(() => undefined);
  const file = form?.get('file');
  if (!(file instanceof File)) throw new Refusal(422, '没有收到文件');
  return { name: file.name, type: file.type, bytes: Buffer.from(await file.arrayBuffer()) };
}
