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

/** Offers a file as a download. */
export function downloadFile(file: Blob, name: string): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(file);
  link.download = name;
  document.body.append(link);
  link.click();
  link.remove();
  // The browser fetches the file only after this turn.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}

export const downloadDesignFile = (file: Blob, format: DesignFormat, name = 'design'): void =>
  downloadFile(file, name + DESIGN_FILE_EXTENSIONS[format]);

/** The form in which the back end takes a file's content. */
export const encodeTextBase64 = (text: string): string =>
  btoa(Array.from(new TextEncoder().encode(text), (byte) => String.fromCharCode(byte)).join(''));
