import type { Page } from 'playwright-core';
import '#bridge/page-global.ts';

/** Signs in, as the demonstration account unless another is named, to the introduction. */
export async function signIn(page: Page, email = 'demo@kiv.example'): Promise<void> {
  await page.getByLabel('邮箱').fill(email);
  await page.getByLabel('密码', { exact: true }).fill('secret12');
  await page.keyboard.press('Enter');
  await page.getByText(/^你好，/).waitFor();
}

/** The work screen opens on its workflows. */
export async function openChat(page: Page): Promise<void> {
  await page
    .getByRole('navigation')
    .getByRole('button', { name: /^AI (对话|對話)$/ })
    .first()
    .click();
  await page.getByRole('textbox', { name: '输入问题' }).waitFor();
}

/** Straight into a solution's work screen, as a user who has answered all first questions. */
export async function enterWorkScreen(page: Page, solution: string): Promise<void> {
  const loaded = page.waitForEvent('load');
  await page.evaluate(async (id) => {
    localStorage.setItem('kiv_onboarding_v1', '1');
    localStorage.setItem(`kiv-onboarding-done-${id}`, '1');
    await globalThis.zideverBridge!.session.set('lastSolutionId', id);
    location.hash = '#/';
    location.reload();
  }, solution);
  await loaded;
  await page.getByRole('region', { name: 'Kiv 编排计划' }).waitFor();
}
