/*
 * Shows how many steps have breached their deadline, how many stand at each health level, and the
 * first five trackers with elapsed time against deadline. Everything comes in through the props
 * and nothing is loaded here. A tracker carries only ids, so the workflow name is looked up among
 * the instances by `instance_id`, and the note stays empty when none matches.
 */
import { Badge } from '#page/ui/data/Badge.tsx';
import { Status } from '#page/ui/data/Status.tsx';
import { formatFixed, lookUp } from '#page/ui/format/index.ts';
import { Section } from '#page/ui/layout/Section.tsx';
import type { SlaDashboard, WorkflowInstanceSummary } from '../../engine/records.ts';
import { Rows } from '#page/ui/layout/Rows.tsx';
import { Row } from '../layout.tsx';

/**
 * Tone and word for each level, shared by the counts in the header and the marks on the rows.
 */
const HEALTH = {
  green: { tone: 'good', word: '正常' },
  yellow: { tone: 'warn', word: '预警' },
  red: { tone: 'bad', word: '告警' },
  black: { tone: 'neutral', word: '严重' },
} as const;
/**
 * Fixes the order of the counts. A level with a count of zero is left out.
 */
const LEVELS = ['green', 'yellow', 'red', 'black'] as const;

interface SlaCardProps {
  /**
   * Trackers are shown in the order they arrive: the first five are taken without sorting.
   */
  sla: SlaDashboard;
  /** Which workflow a step belongs to. */
  instances: WorkflowInstanceSummary[];
}

/** How the steps at work keep to their deadlines. */
export function SlaCard({ sla, instances }: SlaCardProps) {
  return (
    <Section
      title="SLA 监控"
      note={sla.active_breaches > 0 && <Badge tone="bad">{sla.active_breaches} 个步骤超时</Badge>}
      aside={
        <span className="flex gap-3">
          {LEVELS.filter((level) => sla.health[level] > 0).map((level) => (
            <Status key={level} tone={HEALTH[level].tone}>
              {HEALTH[level].word} {sla.health[level]}
            </Status>
          ))}
        </span>
      }
    >
      <Rows>
        {sla.trackers.slice(0, 5).map((tracker) => {
          // A health value that HEALTH doesn't list is shown as black, so a new level still gets a
          // mark.
          const { tone, word } = lookUp(HEALTH, tracker.health) ?? HEALTH.black;
          return (
            <Row
              key={`${tracker.instance_id}/${tracker.step_id}`}
              mark={<Status tone={tone}>{word}</Status>}
              title={tracker.step_id}
              note={
                instances.find(({ instance_id }) => instance_id === tracker.instance_id)
                  ?.workflow_name
              }
            >
              {formatFixed(tracker.elapsed_minutes, 0)}m / {tracker.deadline_minutes}m
              {tracker.circuit_broken && <Badge tone="bad">熔断</Badge>}
            </Row>
          );
        })}
      </Rows>
    </Section>
  );
}
