/*
 * Lists the last events of a run, each with a badge, a label, a shortened detail, its source and
 * its time. Events are merged first, then cut to the newest few and reversed; the heading names
 * the source they share, or says mixed. With no events it draws nothing.
 */
import { Badge } from '#page/ui/data/Badge.tsx';
import { dateFormatter, formatFixed } from '#page/ui/format/index.ts';
import type { Hue } from '#page/ui/look/tone.ts';
import { mergeTraceEvents, type RunTraceEvent } from '../../runs/trace.ts';

const EVENTS_SHOWN = 6;

/** More than fits a line. The detail of a running step is all that it has written. */
const DETAIL_SHOWN = 160;

/**
 * Cuts before it strips, so the pattern runs over 160 characters at most, however much a running
 * step has written. Heading marks, bold marks, dashed rules and table bars become spaces: '##
 * Score' ends up as 'Score' after the trim.
 */
const asLine = (markdown = ''): string =>
  markdown
    .slice(0, DETAIL_SHOWN)
    .replace(/^#+ |\*\*|-{3,}|\|/gm, ' ')
    .trim();

const traceSourceLabel = ({ source }: RunTraceEvent): string =>
  source === 'workflowos' ? 'WorkflowOS' : 'local';

const clock = dateFormatter({ timeStyle: 'medium', hourCycle: 'h23' });

/**
 * The ending of the type decides, whatever stands before it. Of the remaining types only
 * step.started has its own badge.
 */
function traceEventBadge(type: string): { label: string; tone: Hue } {
  if (type.endsWith('.failed')) return { label: '异常', tone: 'bad' };
  if (type.endsWith('.waiting')) return { label: '人工确认', tone: 'warn' };
  if (type.endsWith('.completed')) return { label: '完成', tone: 'good' };
  return type === 'step.started'
    ? { label: '步骤', tone: 'info' }
    : { label: '启动', tone: 'neutral' };
}

/**
 * A timestamp that cannot be parsed gives NaN and falls back to 0, so the clock still gets a valid
 * number.
 */
function EventRow({ event }: { event: RunTraceEvent }) {
  const { type, metadata, durationMs, timestamp } = event;
  const badge = traceEventBadge(type);
  // Without a duration this is false and the filter below drops it, while 0 ms still shows, as it
  // is compared with undefined.
  const duration = durationMs !== undefined && `${formatFixed(durationMs / 1000, 1)} 秒`;
  const detail = [asLine(metadata.detail), duration].filter(Boolean).join(' · ');
  return (
    <li className="flex h-6 items-center gap-2 whitespace-nowrap">
      <Badge tone={badge.tone}>{badge.label}</Badge>
      <span className="max-w-1/2 shrink-0 truncate">{metadata.label ?? type}</span>
      <span className="min-w-0 flex-1 truncate text-muted">{detail}</span>
      <span className="text-faint">{traceSourceLabel(event)}</span>
      <span className="text-faint tabular-nums">{clock(Date.parse(timestamp) || 0)}</span>
    </li>
  );
}

/** The last events of a run, newest first. */
export function RecentEvents({ events, steps }: { events: RunTraceEvent[]; steps: number }) {
  const recent = mergeTraceEvents(events).slice(-EVENTS_SHOWN).toReversed();
  if (recent.length === 0) return null;
  // The Set keeps each label once, so a second entry exists only if the shown events differ in
  // source.
  const [source, another] = new Set(recent.map(traceSourceLabel));
  return (
    <div className="border-t border-line pt-3 text-caption">
      <div className="mb-1 flex justify-between">
        <h3 className="text-muted">最近事件</h3>
        <span className="text-faint">{another ? 'mixed' : source} trace</span>
      </div>
      {/* Room for all that will come, so that what is below stands still: one step makes four. */}
      <ul className={steps > 1 ? 'min-h-36' : 'min-h-24'}>
        {recent.map((event) => (
          <EventRow key={event.id} event={event} />
        ))}
      </ul>
    </div>
  );
}
