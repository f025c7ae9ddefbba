/*
 * Shows a form with two kinds of source, a stock ticker or a PDF address, and below it the outcome
 * of the last distilling. The mode picks the wording from `MODES` and decides which of the two
 * kept texts is sent. The button and the Enter key both go through `run` to `distillReport`, and
 * its result is handed to `Outcome`, which renders either the modules or a failure notice.
 */
import { FlaskConical } from 'lucide-react';
import { useKept, useKeptForm, useKeptMutation } from '#page/session/kept.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Chip } from '#page/ui/actions/Chips.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import { EmojiText } from '#page/ui/data/Emoji.tsx';
import { InvestLoadingCard, InvestPageFrame } from '../client/frame.tsx';
import { distillReport, type DistillMode, type ReportDistillResult } from './api.ts';
import { DistilledReport } from './DistilledReport.tsx';

/**
 * Indexed by the current mode, so a further mode needs an entry here, a chip in the list and a
 * text in the form's initial values.
 */
const MODES = {
  ticker: {
    chip: '🏷 股票代码',
    label: '股票代码',
    placeholder: '如 609101 / QLSM / 07901.HK',
    action: '蒸馏',
    busyText: '蒸馏中…',
  },
  pdf: {
    chip: '📄 PDF URL',
    label: 'PDF 地址',
    placeholder: 'https://static.cninfo.com.cn/finalpage/...',
    action: '解析',
    busyText: '解析中…',
  },
};

function Outcome({ result }: { result: ReportDistillResult }) {
  // `modules` is optional even on a success, so it is tested before `DistilledReport` gets it.
  if (result.success)
    return result.modules ? <DistilledReport result={result} modules={result.modules} /> : null;
  // `detail` wins over `error`, and `error` over `hint`. With the detail 请求过于频繁 and the code 429
  // the line ends in "(429)"; a code of 0 leaves the brackets out.
  return (
    <Notice tone="bad">
      <p className="font-strong">蒸馏失败</p>
      <p>
        {result.detail || result.error || result.hint}
        {result.status_code !== 0 && ` (${result.status_code})`}
      </p>
    </Notice>
  );
}

/** Has the service boil a ticker's research reports, or one PDF, down to their modules. */
export function ReportDistillPanel() {
  const [mode, setMode] = useKept<DistillMode>('distill/mode', 'ticker');
  // Each mode has its own text, so switching the chips does not lose what was typed for the other.
  const { values, field } = useKeptForm('distill/source', { ticker: '', pdf: '' });
  const { mutate, isPending, data } = useKeptMutation('distill', { mutationFn: distillReport });
  const { label, placeholder, action, busyText } = MODES[mode];
  const source = values[mode].trim();
  // Enter does not pass through the disabled button, so a blank source has to be stopped here too.
  const run = () => source && mutate({ mode, source });

  return (
    <InvestPageFrame
      title="研报蒸馏"
      subtitle="AI 提取 9 模块投研核心 — 评级 / 目标价 / 论点 / 财务 / 周期 / 资金 / 风险"
      icon={FlaskConical}
    >
      <div className="space-y-3">
        <div role="group" aria-label="研报来源" className="flex gap-1.5">
          {(['ticker', 'pdf'] as const).map((one) => (
            <Chip key={one} pressed={one === mode} onClick={() => setMode(one)}>
              <EmojiText>{MODES[one].chip}</EmojiText>
            </Chip>
          ))}
        </div>
        <div className="grid grid-cols-[1fr_auto] gap-2">
          <TextField
            label={label}
            labelHidden
            placeholder={placeholder}
            {...field(mode)}
            onEnter={run}
          />
          <Button look="primary" busy={isPending} disabled={!source} onClick={run}>
            {isPending ? busyText : action}
          </Button>
        </div>
      </div>
      {data ? (
        <Outcome result={data} />
      ) : isPending ? (
        <InvestLoadingCard label="正在蒸馏中，请稍候…">
          <p className="text-caption">拉取东方财富研报 → 提取正文 → AI 9模块分析</p>
          <p className="text-caption text-faint">通常需要 30-60 秒</p>
        </InvestLoadingCard>
      ) : (
        <EmptyState
          icon={FlaskConical}
          title="输入股票代码后点击蒸馏"
          text="自动拉取东方财富研报，结合巨潮年报 PDF + AKShare 财务数据，提取 9 模块结构化结果"
        />
      )}
    </InvestPageFrame>
  );
}
