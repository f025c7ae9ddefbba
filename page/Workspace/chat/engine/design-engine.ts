import { downloadFile } from '#page/files/download.ts';
import { API_BASE, authFetch } from '#page/service/client.ts';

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

export const DESIGN_FILE_EXTENSIONS: Record<DesignFormat, string> = {
  png: '.png',
  pdf: '.pdf',
  svg: '.svg',
  pptx: '.pptx',
};

/** What the engine says about itself; null when it can't be reached. */
export async function checkDesignEngineHealth(): Promise<unknown> {
  try {
    const response = await authFetch(`${API_BASE}/api/design/health`);
    return response.ok ? await response.json() : null;
  } catch {
    return null;
  }
}

/** Turns Markdown into a finished document. */
export async function generateDesignDocument({
  agent,
  ...request
}: DesignGenerateRequest): Promise<Blob> {
  const response = await authFetch(`${API_BASE}/api/design/generate`, {
    method: 'POST',
    body: JSON.stringify({ ...request, ...(agent && { agent }) }),
  });
  if (response.ok) return response.blob();
  const words = await response.text().catch(() => '');
  throw new Error(words || `生成失败 (HTTP ${response.status})`);
}

/** Answers with the name that the file got among the user's downloads. */
export const downloadDesignFile = (
  file: Blob,
  format: DesignFormat,
  name = 'design',
): Promise<string> => downloadFile(file, name + DESIGN_FILE_EXTENSIONS[format]);
