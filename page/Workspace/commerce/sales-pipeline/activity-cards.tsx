/*
 * Draws the sales board's activity: call results, the nurturing of warm leads, and a feed of
 * automation events. The cards hold no state and fetch nothing; they turn the figures they are
 * given into shared card, bar and badge parts. Labels, icons and the order of the nurture stages
 * come from the tables module.
 */
import { Workflow } from 'lucide-react';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { StateBadge, type StateLooks } from '#page/ui/data/StateBadge.tsx';
import { Status } from '#page/ui/data/Status.tsx';
import { lookUp, wholePercent } from '#page/ui/format/index.ts';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import type { SalesAutomationEvent, SalesCallStats } from './api.ts';
import type { NurtureStats } from './demo.ts';
import { Bar, Figures, SalesCard } from './parts.tsx';
import { CALL_OUTCOME_LABELS, NURTURE_STAGES, POSITIVE_OUTCOMES, SALES_EVENTS } from './tables.ts';

/**
 * Shows the first four outcomes in the order they arrive; nothing is sorted here. The bars are
 * measured against all calls of the week, not against the four on show, so they needn't add up to
 * 100%. An outcome without a label appears under its raw key.
 */
export function CallTrackingCard({ calls, demo }: { calls: SalesCallStats; demo: boolean }) {
  return (
    <SalesCard title="通话追踪" note="数据飞轮" demo={demo}>
      <Figures
        figures={{
          本周通话: calls.total_calls,
          今日通话: calls.today_calls,
          接通率: calls.connect_rate,
          意向率: calls.positive_rate,
        }}
      />
      {Object.entries(calls.top_outcomes)
        .slice(0, 4)
        .map(([outcome, count]) => (
          <Bar
            key={outcome}
            label={lookUp(CALL_OUTCOME_LABELS, outcome) ?? outcome}
            color={POSITIVE_OUTCOMES.includes(outcome) ? 'good' : 'neutral'}
            percent={wholePercent(count, calls.total_calls)}
            figures={[`${count}次`]}
          />
        ))}
    </SalesCard>
  );
}

/**
 * The demo mark is fixed here, unlike on the other cards, where the caller decides. Each stage is
 * a share of the leads being nurtured, and `|| 1` keeps the divisor from being 0 when there are
 * none.
 */
export function NurtureCard({ nurture }: { nurture: NurtureStats }) {
  return (
    <SalesCard title="温线索培育" note="销售 → 增长 协作" demo>
      <Figures
        figures={{ 培育中: nurture.active_nurture, 本月成熟回推: nurture.matured_this_month }}
      />
      {NURTURE_STAGES.map(({ label, field }) => (
        <Bar
          key={field}
          label={label}
          color="info"
          percent={wholePercent(nurture[field], nurture.active_nurture || 1)}
          figures={[`${nurture[field]}`]}
        />
      ))}
      <p className="text-caption text-muted">
        30天周期: 白皮书→视频→活动→优惠→重评 · ICP≥65 回推 SAL
      </p>
    </SalesCard>
  );
}

/**
 * Typed by the event's status, so a new status needs its label and tone here.
 */
const STATES: StateLooks<SalesAutomationEvent['status']> = {
  success: { label: '完成', tone: 'good' },
  running: { label: '执行中', tone: 'info' },
  waiting: { label: '等待', tone: 'warn' },
};

export function AutomationEventFeed({
  events,
  demo,
}: {
  events: SalesAutomationEvent[];
  /**
   * Swaps the live sign for the demo mark, so that sample events never pass as live ones.
   */
  demo: boolean;
}) {
  // Events keep the order they come in, and their position serves as the key. Each event type must
  // have an entry in `SALES_EVENTS`, because icon and label are read from it without a fallback. A
  // long description is cut off on screen and can be read in full from its title.
  return (
    <SalesCard
      title="自动化事件流"
      note={
        !demo && (
          <Status live tone="good">
            实时
          </Status>
        )
      }
      demo={demo}
    >
      {events.length === 0 && (
        <EmptyState
          icon={Workflow}
          title="暂无自动化事件"
          text="成交、线索发现、通话复盘等事件将在此显示"
        />
      )}
      {events.map(({ type, company, status, description, time }, index) => (
        <article key={index} className="flex gap-3">
          <Emoji>{SALES_EVENTS[type].icon}</Emoji>
          <div className="min-w-0 flex-1">
            <p className="flex items-center gap-2">
              <span className="truncate">
                {SALES_EVENTS[type].label}
                {company && <span className="text-muted"> · {company}</span>}
              </span>
              <StateBadge looks={STATES} state={status} />
            </p>
            <p title={description} className="truncate text-caption text-muted">
              {description}
            </p>
          </div>
          <span className="text-caption text-faint">{time}</span>
        </article>
      ))}
    </SalesCard>
  );
}
