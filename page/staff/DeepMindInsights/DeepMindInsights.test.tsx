/*
 * Checks the insights page from outside, through its visible text and the requests it sends. One
 * test covers the page where no request may go out, the other a good load followed by a partly
 * failing refresh. The expected texts contain sample figures, so changing the samples can break
 * them.
 */
import { MemoryRouter } from 'react-router';
import { expect, onTestFinished, test, vi } from 'vitest';
import { mount, press, shown } from '#page/testing/mount.tsx';
import { settled, signIn } from '#page/testing/open-panel.tsx';
import { noConnection, refusal, stubService } from '#page/testing/stub-service.ts';
import { DeepMindInsights } from './DeepMindInsights.tsx';

async function open(): Promise<void> {
  await mount(
    <MemoryRouter>
      <DeepMindInsights />
    </MemoryRouter>,
  );
  await settled();
}

test("where the page's policy would refuse them no requests are sent, and the samples are marked", async () => {
  // Outside development the loader has no address to ask, unless the service itself has the
  // experiment server's.
  vi.stubEnv('DEV', false);
  onTestFinished(() => void vi.unstubAllEnvs());
  const sent = stubService({ '*': noConnection });
  await open();
  expect(sent).toEqual([]);
  // Table cells run together in the text: "1061.67x" is 10, 6 and 1.67x.
  expect(shown()).toMatch(
    /启动 dashboard_server 获取实时数据.*默认 \(范围=8\).*0\.0420 · 2 位专家需迭代.*退火范围1061\.67x.*生产 \| 冷却：10 轮/,
  );
});

test('answers replace the samples and outlast a failure; only the schedules decide the notice', async () => {
  await signIn();
  await settled();
  // The volatility answer lacks its experts, so the sample's 0.0420 has to stay.
  const sent = stubService({
    '/api/deepmind/scheduler/*': { horizon: 5, curve: [{ blend: 0.3 }] },
    '/api/deepmind/volatility/finance': {},
    '/api/deepmind/env-policy': {
      retries: { development: 3, production: 3, asymmetry_ratio: '1x' },
    },
    '/api/deepmind/maturity/finance': { maturity: 'beta', warmup_curve: [] },
  });
  await open();
  const taken = /生产 \(范围=5\).*0\.0420.*比值retries331x.*成熟度：beta \| 冷却：\? 轮/;
  expect(shown()).toMatch(taken);
  expect(shown()).not.toContain('示例数据');
  // Three schedules and three other requests, all without sign-in headers although a user is
  // signed in.
  expect(sent.map(({ headers }) => headers)).toEqual(Array.from({ length: 6 }, () => ({})));

  // One refused schedule is enough to reject all three, so the horizon of 9 must not appear.
  stubService({
    '/api/deepmind/scheduler/production': refusal(500),
    '/api/deepmind/scheduler/*': { horizon: 9 },
    '/api/deepmind/*': null,
  });
  await press('刷新');
  await settled();
  expect(shown()).toMatch(taken);
  expect(shown()).toContain('示例数据');
});
