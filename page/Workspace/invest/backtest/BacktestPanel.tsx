import { ChartLine, Download, Play } from 'lucide-react';
import { useState, type FormEvent } from 'react';
import { localDay } from '#bridge/rules/local-day.ts';
import { useKeptForm, useKeptMutation } from '#page/session/kept.ts';
import { useMutation } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Checkbox } from '#page/ui/fields/Checkbox.tsx';
import { DateField } from '#page/ui/fields/DateField.tsx';
import type { NumberValue } from '#page/ui/fields/NumberField.tsx';
import { PercentField } from '#page/ui/fields/PercentField.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { roundTo } from '#page/ui/format/index.ts';
import { Section } from '#page/ui/layout/Section.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { failureText } from '#page/service/errors.ts';
import { InvestErrorBanner, InvestPageFrame } from '../client/frame.tsx';
import { normalizeTicker } from '../client/tickers.ts';
import { exportBacktestPdf, runBacktest, type BacktestRequest } from './api.ts';
import { BacktestResultTable } from './BacktestResultTable.tsx';

const METHOD = [
  '每笔交易模拟从收盘价入场，日内低/高价触发止损/止盈',
  '动态参数由个股 TORVA 评分、AI 冲击系数、财务质量等计算',
  '固定档位：T1 保守（5%/12%）→ T5 激进（15%/40%）',
  'Sharpe 使用无风险收益率 3%；胜率 = 盈利笔数 / 总笔数',
];

function blankForm() {
  const now = new Date();
  const yearAgo = new Date(now);
  yearAgo.setFullYear(now.getFullYear() - 1);
  return {
    ticker: '',
    start_date: localDay(yearAgo),
    end_date: localDay(now),
    rolling_entry: false,
    stopLoss: '' as NumberValue,
    takeProfit: '' as NumberValue,
  };
}

const requestOf = ({
  ticker,
  stopLoss,
  takeProfit,
  ...range
}: ReturnType<typeof blankForm>): BacktestRequest => ({
  ticker: normalizeTicker(ticker),
  ...range,
  ...(stopLoss !== '' && { stop_loss_pct: roundTo(stopLoss / 100, 8) }),
  ...(takeProfit !== '' && { take_profit_pct: roundTo(takeProfit / 100, 8) }),
});

/** Has the service compare a stock's dynamic levels with five fixed tiers over its history. */
export function BacktestPanel() {
  const { values, field } = useKeptForm('backtest', blankForm);
  const [error, setError] = useState('');
  const inBanner = {
    onMutate: () => setError(''),
    onError: (failure: Error) => setError(failureText(failure)),
  };
  const run = useKeptMutation('backtest', { mutationFn: runBacktest, ...inBanner });
  const { variables: asked, data: result } = run;
  const pdf = useMutation({ mutationFn: exportBacktestPdf, ...inBanner });
  const submit = (event: FormEvent) => {
    event.preventDefault();
    run.mutate(requestOf(values));
  };

  return (
    <InvestPageFrame
      title="回测验证"
      subtitle="将动态止损/止盈参数与五档固定策略在历史数据上对比验证"
      icon={ChartLine}
    >
      <Section title="回测参数">
        <form noValidate className="space-y-3" onSubmit={submit}>
          <div className="grid grid-cols-3 items-end gap-3">
            <TextField
              label="股票代码"
              required
              placeholder="如 600519 / QLSM"
              {...field('ticker')}
            />
            <DateField label="开始日期" {...field('start_date')} />
            <DateField label="结束日期" {...field('end_date')} />
            <PercentField
              label="手动止损 % （可选，留空用动态值）"
              placeholder="如 8"
              step={0.1}
              arrowRange={[0.5, 30]}
              {...field('stopLoss')}
            />
            <PercentField
              label="手动止盈 % （可选）"
              placeholder="如 20"
              step={0.5}
              arrowRange={[2, 100]}
              {...field('takeProfit')}
            />
            <Checkbox checked={values.rolling_entry} onChange={field('rolling_entry').onChange}>
              滚动入场模式（每 5 日新开仓）
            </Checkbox>
          </div>
          <div className="flex gap-2">
            <Button
              look="primary"
              type="submit"
              icon={Play}
              busy={run.isPending}
              disabled={!values.ticker.trim()}
            >
              {run.isPending ? '计算中…' : '运行回测'}
            </Button>
            {asked && result && (
              <Button
                icon={Download}
                busy={pdf.isPending}
                onClick={() => pdf.mutate({ asked, result })}
              >
                {pdf.isPending ? '生成中…' : '导出 PDF'}
              </Button>
            )}
          </div>
        </form>
      </Section>
      <InvestErrorBanner message={error} />
      {result && <BacktestResultTable key={run.submittedAt} result={result} />}
      {!run.submittedAt && (
        <EmptyState
          icon={ChartLine}
          title='输入股票代码，点击"运行回测"开始验证'
          text="将自动拉取历史 K 线，对比动态参数与保守/平衡/激进等五种固定档位"
        />
      )}
      <Section title="回测方法说明">
        <ul className="list-disc space-y-1 pl-4 text-caption text-muted">
          {METHOD.map((point) => (
            <li key={point}>{point}</li>
          ))}
        </ul>
      </Section>
    </InvestPageFrame>
  );
}
