/*
 * Shows one workflow template as a card, with buttons to start it, release its canary version or
 * roll it back. Each button runs a mutation of its own, so each has its own busy state. Starting
 * hands the engine's answer to `onStarted` and reloads the dashboard. Promoting and rolling back
 * change the template itself, so they share a hook that also reloads the templates and reports
 * success in a toast.
 */
import { useKeptMutation } from '#page/session/kept.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { NamedIcon } from '#page/ui/look/icons.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { workflowTemplateIcon } from '#page/Workspace/workflows/engine/template-icons.ts';
import { promoteTemplate, rollbackTemplate, startWorkflowTemplate } from '../../engine/client.ts';
import type { WorkflowTemplate } from '../../engine/records.ts';
import { ACTING_USER, keyOf } from '../api.ts';
import type { OnStarted } from '../instances/use-instance-selection.ts';

/**
 * The rest is summed up in one more badge: a template with 7 steps shows 4 names and then +3, one
 * with exactly 4 shows no such badge.
 */
const STEPS_SHOWN = 4;

/**
 * Shared by promote and rollback. `name` identifies the mutation, `change` is the request, and
 * `done` is the text shown once it has succeeded.
 */
const useRelease = (name: string, change: () => Promise<void>, done: string) =>
  useKeptMutation(name, {
    mutationFn: change,
    // Runs on success only, so a failed release never claims to be done.
    onSuccess: () => addToast(done, 'success'),
    reloads: [keyOf('dashboard'), keyOf('templates')],
  });

interface TemplateCardProps {
  agentName: string;
  template: WorkflowTemplate;
  /**
   * Given to the start mutation as its success handler, so it receives what the engine returned
   * for the new run.
   */
  onStarted: OnStarted;
}

export function TemplateCard({ agentName, template, onStarted }: TemplateCardProps) {
  const { id, name, version, description, steps, canary_weight } = template;
  // Either sign is enough: a template with another status but a weight of 20 counts as canary,
  // while a missing weight counts as 0. This decides on both the badge and the promote button.
  const isCanary = template.status === 'canary' || (canary_weight ?? 0) > 0;
  // The template id is part of the name, so that the cards in the grid don't share one start
  // mutation.
  const start = useKeptMutation(`templates/${id}/start`, {
    // The engine takes the agent kind for the solution here.
    mutationFn: () =>
      startWorkflowTemplate(agentName, id, { user_id: ACTING_USER, solution_id: agentName }),
    onSuccess: onStarted,
    reloads: [keyOf('dashboard')],
  });
  // Offered only while `isCanary` holds. The button goes away once the reloaded template shows
  // neither sign of a canary.
  const promote = useRelease(
    `templates/${id}/promote`,
    () => promoteTemplate(agentName, id),
    `「${name}」已全量发布`,
  );
  // Offered on every card, canary or not, and sent at the first click without asking back.
  const rollback = useRelease(
    `templates/${id}/rollback`,
    () => rollbackTemplate(agentName, id),
    `「${name}」已回滚到上一版本`,
  );

  // The article fills the height of the card and the footer is pushed down by its top margin, so
  // the buttons line up along a row of cards of equal height.
  return (
    <Card>
      <article aria-label={name} className="flex h-full flex-col gap-2">
        <header>
          <div className="flex items-center gap-2">
            <NamedIcon
              name={workflowTemplateIcon(id, template.deliverable_type)}
              className="text-muted"
            />
            <h3 title={name} className="truncate font-strong">
              {name}
            </h3>
            {version && <span className="text-caption text-faint">v{version}</span>}
            {isCanary && <Badge tone="warn">灰度 {canary_weight}%</Badge>}
          </div>
          <p className="text-caption text-muted">
            {steps.length} 步自动完成
            {template.schedule && (
              <span className="ml-2">
                <Emoji>⏰</Emoji> 定时
              </span>
            )}
          </p>
        </header>
        {description && <p className="line-clamp-2 text-muted">{description}</p>}
        <div className="flex flex-wrap gap-1">
          {steps.slice(0, STEPS_SHOWN).map((step) => (
            <Badge key={step.id}>{step.name}</Badge>
          ))}
          {steps.length > STEPS_SHOWN && <Badge>+{steps.length - STEPS_SHOWN}</Badge>}
        </div>
        <footer className="mt-auto flex gap-1 pt-1">
          <Button size="small" busy={start.isPending} onClick={() => start.mutate()}>
            {start.isPending ? '启动中...' : '一键启动'}
          </Button>
          <span className="flex-1" />
          {isCanary && (
            <Button
              size="small"
              look="quiet"
              title="全量发布灰度版本"
              busy={promote.isPending}
              onClick={() => promote.mutate()}
            >
              全量
            </Button>
          )}
          <Button
            size="small"
            look="quiet"
            title="回滚到上一版本"
            busy={rollback.isPending}
            onClick={() => rollback.mutate()}
          >
            回滚
          </Button>
        </footer>
      </article>
    </Card>
  );
}
