import type { AgentDescriptor } from '#page/service/agents.ts';
import { authFetch } from '#page/service/client.ts';
import { until } from '#page/service/request.ts';
import type { ChatAttachment } from '../stores/records.ts';
import { firstText, isRecord, type Heard } from './extras.ts';

/** For a file of 20 MB over a slow line, and for reading it. */
const UPLOAD_MS = 120_000;

function blockOf(name: string, reply: Heard): string {
  const text = firstText(reply['recognized_text'], reply['ocr_text'], reply['content']);
  const type = firstText(reply['document_type'], reply['type'], '文档');
  return text ? `【${name}】（类型：${type}）\n${text}` : `【${name}】已上传，待处理`;
}

async function upload(
  { file, name }: ChatAttachment,
  agent: AgentDescriptor,
  signal: AbortSignal,
): Promise<string> {
  const body = new FormData();
  body.append('file', file, name);
  body.append('auto_recognize', 'true');
  const response = await authFetch(`${agent.baseUrl}/documents/upload`, {
    method: 'POST',
    body,
    signal: until(UPLOAD_MS, signal),
  });
  if (!response.ok) return `【${name}】上传失败（${response.status}）`;
  const reply: unknown = await response.json();
  return blockOf(name, isRecord(reply) ? reply : {});
}

/** Has the files read by the service, one after another; what came of each is told to the agent. */
export async function uploadAttachmentsForRecognition(
  files: ChatAttachment[],
  agent: AgentDescriptor,
  signal: AbortSignal,
): Promise<string[]> {
  const blocks: string[] = [];
  /** A service that let one file wait in vain doesn't get the chance to do so with each. */
  let silent = false;
  for (const file of files) {
    if (signal.aborted) break;
    try {
      if (silent) throw new Error('no answer to the file before');
      blocks.push(await upload(file, agent, signal));
    } catch (error) {
      if (signal.aborted) break;
      silent ||= error instanceof DOMException && error.name === 'TimeoutError';
      blocks.push(`【${file.name}】上传异常`);
    }
  }
  return blocks;
}
