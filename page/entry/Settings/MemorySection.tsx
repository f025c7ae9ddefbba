/*
 * Lists what is remembered about the user and lets each entry be deleted after a question. Entries
 * come from two places, the profile and the facts, and are merged into one shape that carries its
 * own way of being forgotten. The section therefore needs no knowledge of an entry's origin: its
 * mutation calls that function and then reloads the merged list.
 */
import type { ZideverBridge } from '#bridge/index.ts';
import { PROFILE_LABELS, TAXPAYER_LABELS, valueOfFact } from '#bridge/records/memory.ts';
import { Trash2 } from 'lucide-react';
import { failureText } from '#page/service/errors.ts';
import { queryOptions, useMutation, useQuery } from '#page/service/queries/query.ts';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { RowList } from '#page/ui/data/RowList.tsx';
import { lookUp } from '#page/ui/format/index.ts';
import { Section } from '#page/ui/layout/Section.tsx';
import { askToConfirm } from '#page/ui/overlays/ask-to-confirm.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';

type Memory = ZideverBridge['memory'];

/**
 * Carries no id, since a profile field has none; the list keys its rows by position instead. The
 * closure in forget remembers which field or fact to remove.
 */
interface Remembered {
  name: string;
  value: string;
  forget: () => Promise<unknown>;
}

/** More than anybody has; the list is drawn as it is scrolled to. */
const EVERY_FACT = 100_000;

/** The profile, then what else is known: most of the profile stands among the facts too. */
async function readMemory(memory: Memory): Promise<Remembered[]> {
  // Both are read together and the list waits for both, so a failure of either one fails the whole
  // query.
  const [profile, facts] = await Promise.all([
    memory.getProfile(),
    memory.getFacts(undefined, undefined, EVERY_FACT),
  ]);
  // Names and values are turned into labels where one is known and otherwise shown raw:
  // taxpayerType 'small' becomes 纳税人类型 with 小规模纳税人, while a company name has no label and stays as
  // it is.
  const inProfile = Object.entries(profile).map(([field, value]) => ({
    name: lookUp(PROFILE_LABELS, field) ?? field,
    value: lookUp(TAXPAYER_LABELS, value) ?? String(value),
    // Null clears this one field; the update names no other field.
    forget: () => memory.updateProfile({ [field]: null }),
  }));
  // A fact is left out only if both its key and its value equal a profile line as shown, label for
  // label. A fact with the same key but another value stays visible, so a contradiction between
  // the two can be seen and deleted.
  const others = facts.filter(
    ({ key, value }) => !inProfile.some((one) => one.name === key && one.value === value),
  );
  return [
    ...inProfile,
    ...others.map((fact) => ({
      name: fact.key,
      value: valueOfFact(fact),
      forget: () => memory.deleteFact(fact.id),
    })),
  ];
}

const memoryQuery = (memory: Memory) =>
  queryOptions({ queryKey: ['memory-of-the-user'], queryFn: () => readMemory(memory) });

/** What goes to the experts with every question, so that a wrong fact can be taken back. */
export function MemorySection({ memory }: { memory: Memory }) {
  const { data: remembered, error } = useQuery(memoryQuery(memory));
  const remove = useMutation({
    // The whole entry is passed as the mutation's argument, so one mutation serves all the rows,
    // and while it is pending every delete button is disabled.
    mutationFn: ({ forget }: Remembered) => forget(),
    reloads: [memoryQuery(memory).queryKey],
  });
  const askAndRemove = async (one: Remembered): Promise<void> => {
    const text = `${one.name}：${one.value}`;
    const question = { title: '删除这条记忆？', text, action: '删除记忆', danger: true };
    if (await askToConfirm(question)) remove.mutate(one);
  };
  return (
    <Section title="记忆">
      <p className="mb-3 text-muted">
        从对话和首次设置中记住的信息，会随每次提问告诉专家。删除不对的，或在对话中更正，例如「我们公司改名为……了」。
      </p>
      {error && <Notice tone="bad">{failureText(error)}</Notice>}
      {remembered && (
        <RowList label="记忆" items={remembered} empty={<p>还没有记住任何信息。</p>}>
          {(one, at) => (
            <li key={at} className="flex items-center gap-3 px-4 py-2.5">
              <span className="w-32 shrink-0 truncate text-muted" title={one.name}>
                {one.name}
              </span>
              <span className="min-w-0 flex-1 truncate" title={one.value}>
                {one.value}
              </span>
              <IconButton
                size="small"
                icon={Trash2}
                label={`删除 ${one.name}`}
                disabled={remove.isPending}
                onClick={() => void askAndRemove(one)}
              />
            </li>
          )}
        </RowList>
      )}
    </Section>
  );
}
