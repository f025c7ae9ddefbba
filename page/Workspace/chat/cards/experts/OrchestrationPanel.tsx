/*
 * Shows how a team of experts gets on with one answer. The panel derives the counts and the
 * overall state from the experts' statuses, then hands the list to a layout chosen by mode. The
 * layouts share ExpertCard and differ in arrangement and in the mark they pass. Nothing is stored
 * here, so each render follows the state it is given.
 */
import { ArrowRight } from 'lucide-react';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { Status } from '#page/ui/data/Status.tsx';
import type { OrchestratedExpert, OrchestrationState } from '../../stores/records.ts';
import { ExpertCard } from './ExpertCard.tsx';
import { formatExpertElapsed, modeOf } from './looks.ts';

interface ExpertsProps {
  experts: OrchestratedExpert[];
}

/** One after the other: each hands on to the next. */
function Pipeline({ experts }: ExpertsProps) {
  // The arrow after an expert turns green once that expert is done, and the last has none. The bar
  // below repeats the states, one segment for each expert in the same order.
  return (
    <>
      <ol className="flex flex-wrap gap-2">
        {experts.map((expert, index) => (
          <ExpertCard
            key={expert.id}
            expert={expert}
            position={index}
            mark={
              index < experts.length - 1 && (
                <ArrowRight
                  aria-hidden
                  className={expert.status === 'done' ? 'text-good' : 'text-faint'}
                />
              )
            }
          />
        ))}
      </ol>
      <div aria-hidden className="mt-2 flex gap-1">
        {experts.map(({ id, status }) => (
          <span key={id} className={`h-1 flex-1 rounded-full ${segments[status] ?? 'bg-hover'}`} />
        ))}
      </div>
    </>
  );
}
/**
 * Waiting and failed experts have no entry and get the neutral colour.
 */
const segments: Partial<Record<string, string>> = {
  done: 'bg-good',
  working: 'animate-live bg-info',
};

/** Each has a proposal of its own, the first being the best. */
function Contest({ experts }: ExpertsProps) {
  // The cards take over the columns of this grid, so that names, states and badges line up. The
  // rank is the place in the list, not a count of those done: with the second failed, the third is
  // still #3.
  return (
    <ol className="grid grid-cols-[auto_auto_auto_1fr] gap-x-2 gap-y-1 *:col-span-full *:grid *:grid-cols-subgrid *:justify-items-start">
      {experts.map((expert, index) => (
        <ExpertCard
          key={expert.id}
          expert={expert}
          position={index}
          mark={
            expert.status === 'done' && (
              <Badge tone={index === 0 ? 'good' : 'neutral'}>
                {index === 0 ? '✦ 最优' : `#${index + 1}`}
              </Badge>
            )
          }
        />
      ))}
    </ol>
  );
}

/**
 * For experts without an order among them, hence a plain list and no marks.
 */
function SideBySide({ experts }: ExpertsProps) {
  return (
    <ul className="flex flex-wrap gap-x-4 gap-y-1 *:flex-[1_0_auto]">
      {experts.map((expert, index) => (
        <ExpertCard key={expert.id} expert={expert} position={index} />
      ))}
    </ul>
  );
}

/**
 * Modes that are missing here are laid out side by side.
 */
const layouts: Partial<Record<string, typeof SideBySide>> = {
  sequential: Pipeline,
  fan_out: Contest,
};

/** The work of several experts on one answer, as it goes on. */
export function OrchestrationPanel({ mode, experts, total_elapsed_ms }: OrchestrationState) {
  // A single expert needs no panel, whatever the mode says.
  if (experts.length < 2) return null;
  const working = experts.filter(({ status }) => status === 'working').length;
  // A failure ends an expert's work too; otherwise one error would keep the panel at work for
  // good.
  const done = experts.every(({ status }) => status === 'done' || status === 'error');
  // An empty string when there is no time. It is put into the label as it is, where undefined
  // would be written out as a word.
  const total = formatExpertElapsed(total_elapsed_ms);
  const { label, sign, description } = modeOf(mode);
  const Layout = layouts[mode] ?? SideBySide;
  return (
    <section
      role="status"
      aria-label={
        done
          ? `AI 专家协作完成，共 ${experts.length} 位专家${total && `，总耗时 ${total}`}`
          : `AI 专家协作中，${working} 位分析中`
      }
      className={`rounded-panel px-4 py-3 ${done ? 'bg-good/8' : 'bg-info/8'}`}
    >
      <h3 title={label} className="mb-2 flex flex-wrap items-center gap-x-2">
        <Emoji>{sign}</Emoji>
        AI 专家{done ? '协作完成' : '协作中'}
        <span className="text-caption text-muted">{description}</span>
        <span className="ml-auto flex gap-3 text-caption text-muted">
          {working > 0 && (
            <Status tone="info" live>
              {working} 位分析中
            </Status>
          )}
          {total && `总耗时: ${total}`}
        </span>
      </h3>
      <Layout experts={experts} />
    </section>
  );
}
