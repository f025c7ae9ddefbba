/*
 * Draws a distilled research report as one card: a header with ticker, rating, target price and
 * quality, then folding sections of text. The report's metadata comes from result and its content
 * from modules. Parts without content are left out, so a sparse report gives a shorter card and
 * not a row of empty headings. Each section keeps its own open state, and only the investment
 * thesis starts open.
 */
import { Check, Database, Minus, Sparkles, TrendingDown, TrendingUp } from 'lucide-react';
import { useState } from 'react';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Progress } from '#page/ui/data/Progress.tsx';
import { clamp, formatFixed } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { Disclosure } from '#page/ui/layout/Disclosure.tsx';
import { EmojiText } from '#page/ui/data/Emoji.tsx';
import type { DistillModules, ReportDistillResult } from './api.ts';

/**
 * Tried in order, first match wins. The patterns match anywhere and ignore case, so 'Strong Buy'
 * counts as good. They carry no g flag, so test keeps no position between calls and the shared
 * expressions can be reused.
 */
const RATINGS = [
  { words: /买入|增持|buy|outperform/i, tone: 'good', icon: TrendingUp },
  { words: /卖出|减持|sell/i, tone: 'bad', icon: TrendingDown },
] as const;

/**
 * A rating that matches neither pattern, such as '中性', gets the warning tone and a minus sign,
 * with its own text still shown.
 */
function RatingBadge({ rating }: { rating: string }) {
  const { tone, icon: Icon } = RATINGS.find(({ words }) => words.test(rating)) ?? {
    tone: 'warn',
    icon: Minus,
  };
  return (
    <Badge tone={tone}>
      <Icon aria-hidden className="size-3" />
      {rating}
    </Badge>
  );
}

function QualityScoreBar({ score }: { score: number }) {
  // Limits the score to the bar's range before the tone is chosen: 130 becomes 100 and is good.
  // The bounds are inclusive, so 70 is good, 40 is a warning and 39 is bad.
  const percent = clamp(score, 0, 100);
  return (
    <div className="flex max-w-80 items-center gap-2 text-caption whitespace-nowrap text-muted tabular-nums">
      质量
      <Progress
        label="质量"
        percent={percent}
        tone={percent >= 70 ? 'good' : percent >= 40 ? 'warn' : 'bad'}
      />
      {formatFixed(percent)}
    </div>
  );
}

function DistillSection({
  label,
  text,
  startsOpen = false,
}: {
  label: string;
  text: string;
  startsOpen?: boolean;
}) {
  // startsOpen is read only when the section is first mounted; after that the user's toggling
  // decides.
  const [open, setOpen] = useState(startsOpen);
  // Follows useState so that the hook runs on every render, with or without text. An empty text
  // removes the whole section, heading included.
  if (!text) return null;
  return (
    <Disclosure title={<EmojiText>{label}</EmojiText>} open={open} onToggle={() => setOpen(!open)}>
      <p className="text-reading wrap-anywhere whitespace-pre-line">{text}</p>
    </Disclosure>
  );
}

export function DistilledReport({
  result,
  modules,
}: {
  result: ReportDistillResult;
  modules: DistillModules;
}) {
  // Target price and quality are compared with undefined further down, so a value of 0 is still
  // shown. A missing cycle becomes an empty text, which hides its section, while a cycle without a
  // stage shows a dash.
  const { target_price: target, cycle_position: cycle, quality_score: quality } = modules;
  // The icon tells a cached result from a fresh one. Only a cached one also shows when it was
  // distilled, cut to the first ten characters of the timestamp.
  const Origin = result.from_cache ? Database : Sparkles;
  return (
    <Card flush>
      <div className="divide-y divide-line">
        <div className="space-y-2 p-3">
          <div className="flex flex-wrap items-center gap-2">
            <Origin aria-hidden className="text-muted" />
            <h2 className="font-strong">{result.ticker || 'PDF 研报'}</h2>
            <Check aria-hidden className="text-good" />
            {modules.rating && <RatingBadge rating={modules.rating} />}
            {target.base !== undefined && (
              <span className="tabular-nums">
                目标价 {target.currency || '¥'}
                {target.base}
              </span>
            )}
            {modules.holding_period && <Badge>{modules.holding_period}</Badge>}
            {result.from_cache && (
              <span className="ml-auto text-caption text-faint">
                来自缓存 · {result.distilled_at.slice(0, 10)}
              </span>
            )}
          </div>
          {quality !== undefined && <QualityScoreBar score={quality} />}
        </div>
        <DistillSection
          label="📋 投资论点（核心观点）"
          text={modules.investment_thesis}
          startsOpen
        />
        <DistillSection label="💰 财务预测" text={modules.financial_forecast} />
        <DistillSection label="🏆 竞争地位" text={modules.competitive_position} />
        <DistillSection label="⚡ 主要催化剂" text={modules.catalysts} />
        <DistillSection
          label="🔄 周期位置"
          text={cycle ? `阶段：${cycle.stage || '—'}\n${cycle.description}` : ''}
        />
        <DistillSection label="💸 资金面" text={modules.capital_flows} />
        <DistillSection label="⚠️ 风险提示" text={modules.risks} />
      </div>
    </Card>
  );
}
