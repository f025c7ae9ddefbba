/*
 * Times how long the page takes to open a client channel that holds 200 messages. The channel is
 * filled through the service's HTTP interface before the page signs in. After that the page goes
 * back and forth between this channel and another, and the median of five openings is reported.
 */
import type { RunningService } from '#local-service/server.ts';
import { enterWorkScreen, signIn } from '../../steps.ts';
import type { Program } from '../../window.ts';
import { median, type Figure } from '../report.ts';

const MESSAGES = 200;

async function fill({ origin, accounts }: RunningService): Promise<void> {
  const { access_token } = accounts.signIn('demo@kiv.example', 'secret12');
  const post = (path: string, body: object) =>
    fetch(`${origin}/api/v1/client-portal${path}`, {
      method: 'POST',
      headers: { Authorization: `Bearer ${access_token}` },
      body: JSON.stringify(body),
    });
  const invite = await post('/invites', { client_name: '满载对话' });
  const { channel_id } = (await invite.json()) as { channel_id: string };
  // One post waits for the other, so message 200 is the last. Lengths vary with count % 9: message
  // 9 has only its number, message 200 repeats the sentence twice.
  for (let count = 1; count <= MESSAGES; count += 1) {
    const content = `第${count}条：${'发票已经核对完毕，请查收。'.repeat(count % 9)}`;
    await post(`/channels/${channel_id}/messages`, { content, visible_to: 'all' });
  }
}

export async function portal({ page }: Program, service: RunningService): Promise<Figure[]> {
  await fill(service);
  await signIn(page);
  await enterWorkScreen(page, 'ecommerce-brand-service');
  await page.getByRole('button', { name: 'more-tabs' }).click();
  await page.getByRole('option', { name: '客户沟通' }).click();

  const times: number[] = [];
  for (let turn = 0; turn < 5; turn += 1) {
    // The other channel must be showing first, or the log would still hold the text that is waited
    // for below.
    await page.getByRole('button', { name: '北辰户外' }).click();
    await page.getByRole('log').getByText('仓库租赁').waitFor();
    const time = await page
      .getByRole('button', { name: '满载对话' })
      .evaluate(async (row, last) => {
        // Pressing and looking both happen inside the page, so no round trip to the test is in the
        // time.
        const began = performance.now();
        (row as HTMLElement).click();
        for (let there = false; !there;) {
          await new Promise(requestAnimationFrame);
          there = document.querySelector('[role=log]')?.textContent.includes(last) ?? false;
        }
        // The text was found before its frame was drawn; one frame later it has been.
        await new Promise(requestAnimationFrame);
        return performance.now() - began;
      }, `第${MESSAGES}条`);
    times.push(time);
  }
  return [{ what: 'client channel of 200 messages: opening', value: median(times), aim: 150 }];
}
