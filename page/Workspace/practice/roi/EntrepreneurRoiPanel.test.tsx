/*
 * Drives the ROI panel against a stubbed service and checks the text and bars a user sees. Each
 * refresh installs its answer before the button is pressed and waits for the panel to settle, so
 * later expectations see that answer. The steps of the first test build on each other, because a
 * refusal falls back on figures loaded earlier.
 */
import { expect, test } from 'vitest';
import { press, shown } from '#page/testing/mount.tsx';
import { openPanel, settled, signIn } from '#page/testing/open-panel.tsx';
import { noConnection, refusal, stubService } from '#page/testing/stub-service.ts';

const open = () => openPanel('roi', 'smb-operations');

async function refreshWith(answer: object) {
  const sent = stubService({ '*/my': answer });
  await press('刷新');
  await settled();
  return sent;
}

test('own figures outlive a refusal but not a lost connection', async () => {
  await open();
  expect(shown()).toContain('演示数据总营收¥2.5万');
  const data = { revenue: 12_345, cost: 9999.6, profit: -25_000, roi_percent: -30 };
  await refreshWith({ success: true, data });
  // Cost 9999.6 is under the 10,000 limit before rounding, so it reads ¥10000 and not ¥1.0万.
  const figures = '总营收¥1.2万总成本¥10000利润¥-2.5万ROI-30.0%';
  expect(shown()).toBe(`企业家 ROI 仪表盘${figures}`);

  expect(await refreshWith(refusal(403)), 'the dashboard is not asked').toHaveLength(1);
  expect(shown()).toContain(`上次加载的数据重试${figures}`);
  await refreshWith(refusal(401, 'Expired'));
  expect(shown()).toContain(`刷新失败（请重新登录：Expired），以下为上次加载的数据重试${figures}`);
  await refreshWith(noConnection);
  expect(shown()).toContain('网络连接失败重试总营收—总成本—利润—ROI—');
  expect(shown()).not.toContain('暂无');
  // One null amount is expected to turn the whole set of figures to zero.
  await refreshWith({ success: true, data: { ...data, revenue: null } });
  expect(shown()).toContain('总营收¥0总成本¥0利润¥0ROI0.0%');
});

test('staff see all roles, the best first, unless they have figures of their own', async () => {
  await signIn('staff@kiv.example');
  const roles = [-30, 250, 80].map((roi_percent) => ({ role: 'r', roi_percent }));
  stubService({ '*/dashboard': { success: true, data: { roles } } });
  await open();
  const bars = [...document.querySelectorAll('[role=progressbar]')];
  // Ranked 250, 80, -30 and halved to 125, 40, -15, the bars end up held within 0 to 100.
  expect(bars.map((bar) => bar.getAttribute('aria-valuenow'))).toEqual(['100', '40', '0']);
  await refreshWith({ success: true });
  expect(shown()).not.toContain('按角色');
});
