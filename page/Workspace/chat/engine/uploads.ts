import type { AgentDescriptor } from '#page/service/agents.ts';
import { errorStatusOf, isTimeout } from '#page/service/errors.ts';
import { requestChange } from '#page/service/requests/request.ts';
import { member, text } from '#page/service/requests/schema.ts';
import type { ChatAttachment } from '../stores/records.ts';

/** What a question tells the expert about one of its files, and the user about what the expert lacks. */
export interface FileBlock {
  text: string;
  missing?: string;
}

function blockOf(name: string, reply: unknown): string {
  const content = member(text, 'recognized_text', 'ocr_text', 'content')(reply);
  const type = member(text, 'document_type', 'type')(reply) || '文档';
  return content ? `【${name}】（类型：${type}）\n${content}` : `【${name}】已上传，待处理`;
}

function upload(
  { file, name }: ChatAttachment,
  agent: AgentDescriptor,
  signal: AbortSignal,
): Promise<string> {
  const body = new FormData();
  body.append('file', file, name);
  body.append('auto_recognize', 'true');
  return requestChange(`${agent.baseUrl}/documents/upload`, (reply) => blockOf(name, reply), {
    body,
    signal,
  });
}

/**
 * Has the files read by the service, one after another. The agent is told what came of each, the user which are missing.
 */
export async function uploadAttachmentsForRecognition(
  files: ChatAttachment[],
  agent: AgentDescriptor,
  signal: AbortSignal,
): Promise<FileBlock[]> {
  const blocks: FileBlock[] = [];
  // After one time-out the other files are not tried: each would take as long.
  let timedOut = false;
  for (const file of files) {
    if (signal.aborted) break;
    try {
      if (timedOut) throw new Error('no answer to the file before');
      blocks.push({ text: await upload(file, agent, signal) });
    } catch (error) {
      if (signal.aborted) break;
      timedOut ||= isTimeout(error);
      const status = errorStatusOf(error);
      blocks.push({
        text: `【${file.name}】${status ? `上传失败（${status}）` : '上传异常'}`,
        missing: `「${file.name}」上传失败，专家没有收到`,
      });
    }
  }
  return blocks;
}
