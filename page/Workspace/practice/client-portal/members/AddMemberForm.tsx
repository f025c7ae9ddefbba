/*
 * Takes the details of a new member and invites them to the channel. What is typed lives in the
 * channel's input store instead of in this component, so closing the form doesn't by itself
 * discard it. Trimmed copies of the fields are sent, and success both empties the store's entry
 * and closes the form.
 */
import { useMutation } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { SelectField } from '#page/ui/fields/SelectField.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { addMember, invitesQuery, membersQuery, type NewMember } from '../data/api.ts';
import { NO_INPUT, setChannelInput, useChannelInput } from '../data/stores.ts';
import { OFFERED_ROLES } from './roles.ts';

export function AddMemberForm({ channel }: { channel: string }) {
  const form = useChannelInput(channel, 'newMember');
  // Gives the shared props for one field. A change writes the whole `newMember` object back with
  // that one key replaced, so the other fields keep their values.
  const field = <Key extends keyof NewMember>(key: Key) => ({
    labelHidden: true,
    value: form[key],
    onChange: (value: NewMember[Key]) =>
      setChannelInput(channel, { newMember: { ...form, [key]: value } }),
  });
  // Trimmed apart from the stored text, so spaces can still be typed between words. An id of
  // blanks alone becomes '' and keeps the button disabled.
  const member = {
    user_id: form.user_id.trim(),
    display_name: form.display_name.trim(),
    title: form.title.trim(),
    role: form.role,
  };
  const add = useMutation({
    mutationFn: () => addMember(channel, member),
    // Both values go in one write, so the form closes already emptied. After a failure neither
    // changes and the input can be sent again.
    onSuccess: () =>
      setChannelInput(channel, { showAddMember: false, newMember: NO_INPUT.newMember }),
    reloads: [membersQuery(channel).queryKey, invitesQuery.queryKey],
  });
  return (
    <div className="mb-4 space-y-2">
      <TextField label="用户 ID" placeholder="用户 ID" autoFocus {...field('user_id')} />
      <TextField label="显示名称" placeholder="显示名称（如：张律师）" {...field('display_name')} />
      <TextField label="职称" placeholder="职称（如：财务顾问）" {...field('title')} />
      <SelectField label="角色" options={OFFERED_ROLES} {...field('role')} />
      <Button
        wide
        look="primary"
        busy={add.isPending}
        disabled={!member.user_id || !member.display_name}
        onClick={() => add.mutate()}
      >
        邀请加入
      </Button>
    </div>
  );
}
