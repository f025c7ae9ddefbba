/*
 * Shows one webhook and deletes it once the user has confirmed. The row keeps no list of its own:
 * after a successful delete it takes the webhook out of the cached lists, and the section above
 * then renders without it.
 */
import { Link, Lock } from 'lucide-react';
import { queryClient, useMutation } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { askToConfirm } from '#page/ui/overlays/ask-to-confirm.tsx';
import { deleteWebhook } from '../../engine/client.ts';
import type { Webhook } from '../../engine/records.ts';
import { keyOf } from '../api.ts';
import { Row } from '../layout.tsx';

interface WebhookRowProps {
  agentName: string;
  webhook: Webhook;
  /** Of the workflow that it starts. */
  workflowName: string | undefined;
}

export function WebhookRow({ agentName, webhook, workflowName }: WebhookRowProps) {
  const { hook_id, name, source, endpoint, template_id, trigger_count, enabled } = webhook;
  const remove = useMutation({
    mutationFn: () => deleteWebhook(agentName, hook_id),
    reloadsInDoubt: [keyOf('webhooks', agentName)],
    // One that the engine keeps can still be triggered, and so stays in the list.
    onSuccess: () => {
      // The key leaves out the user, so the lists cached for this agent are all reached, whoever
      // they were loaded for. An entry without data stays undefined.
      queryClient.setQueriesData<Webhook[]>({ queryKey: keyOf('webhooks', agentName) }, (all) =>
        all?.filter((one) => one.hook_id !== hook_id),
      );
    },
  });
  // Nothing is sent until the dialog has been answered with yes; any other answer ends here.
  const askAndRemove = async () => {
    const title = `确认删除 Webhook "${name}"？`;
    if (await askToConfirm({ title, action: '删除 Webhook', danger: true })) remove.mutate();
  };
  // The target is the workflow's name, or the template id if no name was found. The number of
  // triggers is added only from 1 up.
  return (
    <Row
      mark={enabled ? <Link aria-label="已启用" /> : <Lock aria-label="已停用" />}
      title={name}
      tags={source && <Badge>{source}</Badge>}
      note={`${endpoint} → ${workflowName ?? template_id}${trigger_count > 0 ? ` · 已触发 ${trigger_count} 次` : ''}`}
    >
      <Button
        size="small"
        look="quiet"
        title="删除"
        busy={remove.isPending}
        onClick={() => void askAndRemove()}
      >
        删除
      </Button>
    </Row>
  );
}
