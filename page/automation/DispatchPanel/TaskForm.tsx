import { Send } from 'lucide-react';
import { useState, type FormEvent } from 'react';
import { useKeptForm } from '#page/session/kept.ts';
import { askBackEnd } from '#page/service/bridge.ts';
import { agentField, expertChoices } from '#page/solutions/lookups/agent-names.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { OpenSelectField } from '#page/ui/fields/OpenSelectField.tsx';
import { SelectField } from '#page/ui/fields/SelectField.tsx';
import { TextArea } from '#page/ui/fields/TextArea.tsx';
import { useDispatchStore } from '../dispatch-store.ts';

const DISPATCH_TARGET_AGENTS = [
  'finance',
  'legal',
  'cost',
  'cs',
  'pulmonary',
  'sales',
  'growth',
  'hr',
  'invest',
];
const agentOptions = DISPATCH_TARGET_AGENTS.map((kind) => ({
  value: kind,
  label: agentField(kind),
}));
const REFRESH_AFTER_MS = 2000;

export function TaskForm() {
  const { values, setValues, field } = useKeptForm('dispatch/task', {
    agentName: 'finance',
    expertId: '',
    prompt: '',
  });
  const [busy, setBusy] = useState(false);
  const { agentName, prompt } = values;
  const expertId = values.expertId.trim();

  async function submit(event: FormEvent): Promise<void> {
    event.preventDefault();
    if (busy || !prompt.trim()) return;
    setBusy(true);
    const sent = await askBackEnd(({ dispatch }) =>
      dispatch.send({ agentName, prompt, ...(expertId && { expertId }) }),
    );
    setBusy(false);
    if (!sent) return;
    // A task may take two minutes: the next one may have been typed meanwhile.
    setValues((now) => (now.prompt === prompt ? { ...now, prompt: '' } : now));
    setTimeout(() => void useDispatchStore.getState().listResults(), REFRESH_AFTER_MS);
  }

  return (
    <form onSubmit={(event) => void submit(event)} className="space-y-3">
      <SelectField
        label="目标 Agent"
        options={agentOptions}
        value={agentName}
        // An expert of the agent before is none of this one's.
        onChange={(next) => setValues((now) => ({ ...now, agentName: next, expertId: '' }))}
      />
      <OpenSelectField
        key={agentName}
        label="Expert ID（可选）"
        options={[{ value: '', label: '留空使用默认 Expert' }, ...expertChoices(agentName)]}
        other="其他专家（填写 Expert ID）"
        placeholder="如 tax_consultant"
        {...field('expertId')}
      />
      <TextArea label="提示词" rows={5} placeholder="输入要执行的任务..." {...field('prompt')} />
      <Button type="submit" look="primary" wide icon={Send} busy={busy} disabled={!prompt.trim()}>
        {busy ? '执行中…' : '发送到 Zidever 执行'}
      </Button>
    </form>
  );
}
