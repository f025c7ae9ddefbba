import { currentUser } from '#page/session/fresh-start.ts';
import { useKeptMutation } from '#page/session/kept.ts';
import { queryClient, reload } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { createInvite, invitesQuery } from '../data/api.ts';
import type { ClientInvite } from '../data/records.ts';
import { selectChannel, setSession, useClientSessionStore } from '../data/stores.ts';

const { queryKey } = invitesQuery;

/** It stands first at once. The list is loaded only where there is none yet, or where the answer didn't hold the new one. */
function addToList(invite: ClientInvite | undefined): void {
  if (!invite || !queryClient.setQueryData(queryKey, (invites) => invites && [invite, ...invites]))
    void reload(queryKey);
  setSession({ newClientName: '' });
}

const openChannel = () => useClientSessionStore.getState().activeChannel;

export function NewChannelForm() {
  const name = useClientSessionStore((session) => session.newClientName);
  const creating = useKeptMutation('channels/new', {
    mutationFn: createInvite,
    reloadsInDoubt: [queryKey],
    onMutate: currentUser,
    // Whoever has the link can read along: it is not for the next user of this machine.
    onSuccess: (invite, _, user) => user === currentUser() && addToList(invite),
  });
  const create = () => {
    if (!name.trim() || creating.isPending) return;
    const before = openChannel();
    creating.mutate(name.trim(), {
      onSuccess: (invite) => {
        setSession({ showCreate: false });
        // A user who has turned to another client meanwhile is not led away in mid-sentence.
        if (invite && openChannel() === before) selectChannel(invite.channel_id);
      },
    });
  };
  return (
    <div className="space-y-2 px-2 pb-3">
      <TextField
        label="客户名称"
        labelHidden
        placeholder="客户名称"
        autoFocus
        value={name}
        onChange={(newClientName) => setSession({ newClientName })}
        onEnter={create}
      />
      <Button
        wide
        look="primary"
        busy={creating.isPending}
        disabled={!name.trim()}
        onClick={create}
      >
        创建邀请链接
      </Button>
    </div>
  );
}
