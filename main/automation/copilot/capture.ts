import type { ClipboardContent, ScreenshotResult } from '#bridge/automation/copilot.ts';
import { platform } from '../../platform/index.ts';
import { consent, copilotPage, mainPage } from './state.ts';

export async function readClipboard(): Promise<ClipboardContent> {
  if (!consent.given) return { text: '', html: '' };
  const text = await platform.clipboard.readText().catch(() => '');
  const html = await platform.clipboard.readHtml().catch(() => '');
  return { text, html };
}

/** No key is pressed for the user, who goes to the other window and pastes. */
export async function writeToClipboardAndPaste(text: string): Promise<{ success: true }> {
  await platform.clipboard.writeText(text);
  for (const page of [copilotPage, mainPage]) page.send('copilot:copied', { text });
  if (platform.notices.supported) {
    platform.notices.show({
      title: 'Kiv AI 专家',
      body: '回答已复制到剪贴板，切换到目标窗口粘贴即可',
      urgency: 'low',
    });
  }
  return { success: true };
}

export async function captureScreen(): Promise<ScreenshotResult> {
  const png = consent.given && (await platform.screen.capture().catch(() => undefined));
  if (!png) return { success: false, dataUrl: null };
  return { success: true, dataUrl: `data:image/png;base64,${Buffer.from(png).toString('base64')}` };
}
