/*
 * Draws instances as rows that unfold into their detail. Whether a row is open is not kept here
 * but derived from the shared selection, so opening one closes the other, even across two lists
 * given the same selection. A click reports the instance id to that selection, and the new
 * selected id comes back through the props.
 */
import { Badge } from '#page/ui/data/Badge.tsx';
import { Progress } from '#page/ui/data/Progress.tsx';
import { GrowingList } from '#page/ui/data/GrowingList.tsx';
import { formatSeconds } from '#page/ui/format/index.ts';
import { Disclosure } from '#page/ui/layout/Disclosure.tsx';
import { instanceStatusStyle } from '../../engine/display.ts';
import type { WorkflowInstanceSummary } from '../../engine/records.ts';
import { Rows } from '#page/ui/layout/Rows.tsx';
import { InstanceDetail } from './InstanceDetail.tsx';
import type { InstanceSelection } from './use-instance-selection.ts';

interface InstanceRowProps {
  agentName: string;
  instance: WorkflowInstanceSummary;
  selection: InstanceSelection;
}

function InstanceRow({ agentName, instance, selection }: InstanceRowProps) {
  const { instance_id, workflow_name, total_elapsed_ms, deliverable_count } = instance;
  const { selectedId, toggle, revealRef } = selection;
  // One tone colours both the progress bar and the badge, so the two can't disagree.
  const { label, tone } = instanceStatusStyle(instance.status);
  const open = instance_id === selectedId;
  // Carries its own separator, so at 0 ms the note ends cleanly after the steps, as in "3/5 步".
  const took = total_elapsed_ms > 0 ? ` · ${formatSeconds(total_elapsed_ms)}` : '';
  // Only the open row gets the ref. The selection hook makes a new ref function on each render, so
  // React calls it again with the same row; the hook's own flag keeps that from scrolling the page
  // a second time.
  return (
    <li
      ref={open ? revealRef : undefined}
      className={open ? 'shadow-[inset_2px_0_var(--color-accent)]' : undefined}
    >
      <Disclosure
        title={workflow_name}
        note={`${instance.completed_steps}/${instance.total_steps} 步${took}`}
        open={open}
        onToggle={() => toggle(instance_id)}
        aside={
          <>
            {deliverable_count > 0 && (
              <span className="text-caption text-muted">{deliverable_count} 交付物</span>
            )}
            <span className="w-24">
              <Progress label="进度" percent={instance.progress_percent} tone={tone} />
            </span>
            <span className="flex w-12 justify-end">
              <Badge tone={tone}>{label}</Badge>
            </span>
          </>
        }
      >
        <InstanceDetail agentName={agentName} instanceId={instance_id} name={workflow_name} />
      </Disclosure>
    </li>
  );
}

/**
 * What a row needs besides its instance is the same for the whole list and is passed on as it is.
 */
interface InstanceListProps extends Omit<InstanceRowProps, 'instance'> {
  instances: WorkflowInstanceSummary[];
}

export function InstanceList({ instances, ...rest }: InstanceListProps) {
  return (
    <Rows>
      <GrowingList items={instances}>
        {(instance) => <InstanceRow key={instance.instance_id} instance={instance} {...rest} />}
      </GrowingList>
    </Rows>
  );
}
