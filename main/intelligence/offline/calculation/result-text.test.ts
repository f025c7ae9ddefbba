/*
 * Runs the real compensation calculator and compares its Markdown with the whole expected text, so
 * a changed label, row order or amount fails here.
 */
import { expect, test } from 'vitest';
import { runCalc } from '../../../calc/engine.ts';
import { formatCalcResult } from './result-text.ts';

test('a compensation comes with the way it was counted', () => {
  // 3.5 years count as 4 months: 10,000 × 4 + 10,000 for the missing notice = 50,000.
  const args = ['--salary', '10000', '--years', '3.5', '--type', 'no_fault', '--proxy-notice'];
  const run = runCalc('calc_labor_compensation', args);
  expect(run.success && formatCalcResult('calc_labor_compensation', run.result)).toBe(
    [
      '**经济补偿金计算结果**',
      '',
      '- **解除类型**：无过失性辞退 (N)，可+1月代通知金',
      '- **补偿金额**：¥50,000.00',
      '- **计算公式**：10,000 × 4 × 1 + 10,000(代通知金)',
      '- **计算明细**：',
      '  - 月工资：¥10,000.00',
      '  - 计算基数：¥10,000.00',
      '  - 工资按三倍封顶：否',
      '  - 工作年限：3.5',
      '  - 补偿月数：4',
      '  - 年限按 12 年封顶：否',
      '  - 倍数：1',
      '  - 经济补偿（N）：¥40,000.00',
      '  - 代通知金：¥10,000.00',
      '- **法律依据**：《劳动合同法》第47条(N)、第87条(2N)、第40条(代通知金)',
    ].join('\n'),
  );
});
