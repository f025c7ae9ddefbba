import type { ClipboardContent, ScreenshotResult } from '#bridge/automation/copilot.ts';
import { platform } from '../../platform/index.ts';
import { mainPage } from '../../support/page-link.ts';
import { consent, copilotPage } from './state.ts';

export async function readClipboard(): Promise<ClipboardContent> {
  if (!consent.given) return { text: '', html: '' };
  const text = await platform.clipboard.readText().catch(() => '');
  const html = await platform.clipboard.readHtml().catch(() => '');
  return { text, html };
}

/** What was last copied without a press. */
let copiedByItself: string | undefined;

/** Whether something of the user's would be lost, such as an account number on its way to another window. */
async function isTaken(): Promise<boolean> {
  const { clipboard } = platform;
  if (await clipboard.isEmpty()) return false;
  return copiedByItself === undefined || (await clipboard.readText()) !== copiedByItself;
}

/** No key is pressed for the user, who goes to the other window and pastes. */
export async function writeToClipboardAndPaste(text: string, byItself = false) {
  if (byItself && (await isTaken()))
    return { success: false, error: '剪贴板中有其他内容', taken: true } as const;
  await platform.clipboard.writeText(text);
  copiedByItself = byItself ? text : undefined;
  for (const page of [copilotPage, mainPage]) page.send('copilot:copied', { text });
  if (platform.notices.supported) {
    platform.notices.show({
      title: 'Kiv AI 专家',
      body: '回答已复制到剪贴板，切换到目标窗口粘贴即可',
      urgency: 'low',
    });
  }
  return { success: true } as const;
}

export async function captureScreen(): Promise<ScreenshotResult> {
  const png = consent.given && (await platform.screen.capture().catch(() => undefined));
  if (!png) return { success: false, dataUrl: null };
  return { success: true, dataUrl: `data:image/png;base64,${Buffer.from(png).toString('base64')}` };
}
