import { downloadFile } from '#page/files/download.ts';
import { requestFile, requestJson } from '#page/service/requests/request.ts';
import { anything } from '#page/service/requests/schema.ts';

export type DesignFormat = 'pptx' | 'png' | 'pdf' | 'svg';

export interface DesignGenerateRequest {
  markdown: string;
  format: DesignFormat;
  /** Counted from 0. */
  page?: number;
  theme?: string;
  /** The agent kind whose style applies. */
  agent?: string;
}

const DESIGN_FILE_EXTENSIONS: Record<DesignFormat, string> = {
  png: '.png',
  pdf: '.pdf',
  svg: '.svg',
  pptx: '.pptx',
};

/** What the engine says about itself; null when it can't be reached. */
export const checkDesignEngineHealth = (): Promise<unknown> =>
  requestJson('/api/design/health', anything).catch(() => null);

/** Turns Markdown into a finished document. */
export async function generateDesignDocument(
  { agent, ...request }: DesignGenerateRequest,
  signal?: AbortSignal,
): Promise<Blob> {
  const { blob } = await requestFile('/api/design/generate', {
    body: { ...request, ...(agent && { agent }) },
    signal,
    // The engine also refuses in plain text; a gateway's web page is no message.
    refused: (status, serviceText, body) =>
      serviceText ??
      (typeof body === 'string' && /^\s*[^\s<]/.test(body) ? body : `生成失败 (HTTP ${status})`),
  });
  return blob;
}

/** Answers with the name that the file got among the user's downloads. */
export const downloadDesignFile = (
  file: Blob,
  format: DesignFormat,
  name = 'design',
): Promise<string> => downloadFile(file, name + DESIGN_FILE_EXTENSIONS[format]);
