import { expect, onTestFinished, test, vi } from 'vitest';
import { field, press, shown, type } from '#page/testing/mount.tsx';
import { openPanel, pressAndSettle } from '#page/testing/open-panel.tsx';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { refusal, stubService } from '#page/testing/stub-service.ts';

const rows = (table: string) => [...document.querySelectorAll(`[aria-label=${table}] tbody tr`)];

async function open() {
  await openPanel('backtest', 'investment-research');
  await type('股票代码 *', ' qlsm ');
}

test('the PDF is of the run that is shown, and a failed export leaves that run', async () => {
  const { bridge } = stubBridge({ saveDownload: (name) => ({ success: true, name, path: name }) });
  await open();
  await type('开始日期', '2024-01-01');
  await type('结束日期', '2024-12-31');
  await type('手动止损 % （可选，留空用动态值）', '35.1');
  await type('手动止盈 % （可选）', '150');
  const sent = stubService();
  await pressAndSettle('运行回测');
  expect(rows('档位对比')).toHaveLength(6);
  expect(rows('档位对比')[0]?.textContent).toContain('动态35.1%');

  await type('手动止损 % （可选，留空用动态值）', '3');
  await type('开始日期', '2025-06-01');
  await pressAndSettle('导出 PDF');
  const asked = {
    ticker: 'QLSM',
    start_date: '2024-01-01',
    end_date: '2024-12-31',
    rolling_entry: false,
    stop_loss_pct: 0.351,
    take_profit_pct: 1.5,
  };
  expect(sent.map(({ body }) => body)).toEqual([asked, asked]);
  expect(bridge.saveDownload).toHaveBeenCalledWith(
    'backtest_QLSM_2024-01-01_2024-12-31.pdf',
    expect.anything(),
  );

  stubService({ '*/export-pdf': refusal(503, '排版服务不可用') });
  await pressAndSettle('导出 PDF');
  expect(shown()).toMatch(/排版服务不可用.*QLSM 回测结论/);
  await pressAndSettle('运行回测');
  expect(shown()).toContain('结束日期应在开始日期之后');
  expect(shown()).not.toContain('回测结论');
});

test('figures on a boundary get the better grade, and missing ones none', async () => {
  stubService({
    '*/compare': {
      best_tier: 'dyn',
      dynamic: {
        name: 'dyn',
        win_rate: 0.4,
        sharpe_ratio: 1.5,
        max_drawdown_pct: 0.1,
        total_return_pct: 0,
      },
      tiers: [
        {
          name: 'T1',
          win_rate: 0.396,
          sharpe_ratio: 0.8,
          max_drawdown_pct: 0.2,
          total_return_pct: -0.125,
          avg_hold_days: 6.25,
        },
        { name: 'T2', win_rate: 0.405, max_drawdown_pct: -0.3 },
      ],
    },
  });
  await open();
  await pressAndSettle('运行回测');
  const marks = (row: Element) =>
    [...row.querySelectorAll('[role=img], span[class^=text-]')].map(
      (mark) => mark.getAttribute('aria-label') ?? mark.className,
    );
  expect(rows('档位对比').map(marks)).toEqual([
    ['最优', 'text-warn', 'text-good', 'text-good'],
    ['text-bad', '与动态持平', 'text-warn', 'text-warn'],
    ['text-warn', '高于动态', 'text-bad'],
  ]);
  await press('展开 详细指标（总收益 / 平均持仓天数）');
  expect(rows('详细指标').map((row) => row.textContent)).toEqual([
    '⚡ 动态+0.0%— 天',
    'T1-12.5%6.3 天',
    'T2—— 天',
  ]);
});

test('the range ends today by the clock on the wall', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => {
    vi.useRealTimers();
    vi.unstubAllEnvs();
  });
  vi.stubEnv('TZ', 'Asia/Shanghai');
  vi.setSystemTime('2026-02-28T17:00:00Z');
  await open();
  expect(field('开始日期').value).toBe('2025-03-01');
  expect(field('结束日期').value).toBe('2026-03-01');
});
