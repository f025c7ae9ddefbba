import type { PdfResult } from '#bridge/shell.ts';
import { platform } from '../../platform/index.ts';

/** Takes scripts and event handlers out of the tags; what stands between them is text and stays. */
export const withoutScripts = (html: string): string =>
  html
    .replace(/<script\b[^>]*>[\s\S]*?<\/script\s*>/gi, '')
    .replace(/<[a-z][^<>]*>/gi, (tag) => tag.replace(/\son\w+\s*=/gi, ' data-removed='));

export async function printToPDF(html: string): Promise<PdfResult> {
  const pdf = await platform.pages.pdf(withoutScripts(html), {
    margins: { top: 1.2, bottom: 1.2, left: 0.8, right: 0.8 },
    background: true,
    settle: 300,
  });
  return { success: true, data: Buffer.from(pdf).toString('base64') };
}
