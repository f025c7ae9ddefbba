import { useMutationState, type MutationState } from '@tanstack/react-query';
import { useEffect, useState, type SetStateAction } from 'react';
import { create } from 'zustand';
import { localDay } from '#bridge/rules/local-day.ts';
import { queryClient, useMutation, type MutationOptions } from '#page/service/queries/query.ts';
import { formOf } from '#page/ui/fields/use-form.ts';
import { onUserChange } from './fresh-start.ts';
import { outliveReload } from './outlive-reload.ts';
import { useSolutionStore } from './solution-store.ts';

// What a panel would lose when the user looks at another tab. Each name counts within its solution.

const useKeptStore = create(() => ({
  /** Counts the changes of user: work that was started before one may not write into what follows. */
  user: 0,
  values: {} as Record<string, unknown>,
}));

onUserChange(() => {
  useKeptStore.setState(({ user }) => ({ user: user + 1, values: {} }));
  queryClient.getMutationCache().clear();
});

/** Begins the names of forms and views. */
const PLAIN = '#';

// Texts, switches, forms and views. What else is kept is results, files and work under way.
outliveReload('panels', useKeptStore, ({ values }) => ({
  values: Object.fromEntries(
    Object.entries(values).filter(
      ([key, value]) => typeof value !== 'object' || key.includes(`/${PLAIN}`),
    ),
  ),
}));

const useKey = (name: string): string => `${useSolutionStore((state) => state.solutionId)}/${name}`;

const isSame = (one: unknown, other: unknown): boolean =>
  Object.is(one, other) || JSON.stringify(one) === JSON.stringify(other);

/**
 * `useState` whose value is there again when the panel is. As long as nobody has changed it, it follows what the panel
 * gives as the initial one, such as a record that has been loaded since; `forget` leads back there. A function is asked
 * again on each new day, which it may name.
 */
export function useKept<Value>(name: string, initial: Value | (() => Value)) {
  const key = useKey(name);
  const [first, setFirst] = useState(initial);
  const today = localDay();
  const [askedOn, setAskedOn] = useState(today);
  if (typeof initial === 'function' ? askedOn !== today : !isSame(first, initial)) {
    setFirst(initial);
    setAskedOn(today);
  }
  const user = useKeptStore((state) => state.user);
  const valueIn = (values: Record<string, unknown>) =>
    key in values ? (values[key] as Value) : first;
  const value = useKeptStore(({ values }) => valueIn(values));

  const write = (change: (values: Record<string, unknown>) => Record<string, unknown>) =>
    useKeptStore.setState((state) =>
      state.user === user ? { values: change(state.values) } : state,
    );
  const setValue = (next: SetStateAction<Value>) =>
    write((values) => ({
      ...values,
      [key]: typeof next === 'function' ? (next as (old: Value) => Value)(valueIn(values)) : next,
    }));
  const forget = () => {
    setFirst(initial);
    write(({ [key]: _forgotten, ...others }) => others);
  };
  return [value, setValue, forget] as const;
}

/** `useKept` for what a panel shows: it begins anew, unless the user has left in the middle of a form. */
export function useKeptView<View>(name: string, first: View, isForm: (view: View) => boolean) {
  const key = useKey(PLAIN + name);
  const [view, setView] = useKept(PLAIN + name, first);
  useEffect(
    () => () =>
      useKeptStore.setState((state) => {
        const { [key]: left, ...others } = state.values;
        return left !== undefined && isForm(left as View) ? state : { values: others };
      }),
    [key, isForm],
  );
  return [view, setView] as const;
}

/** `useForm` whose entries are there again when the panel is: until `forget`, once they have been sent. */
export function useKeptForm<Values extends object>(name: string, initial: Values | (() => Values)) {
  const [values, setValues, forgetValues] = useKept(PLAIN + name, initial);
  // What a number field can't take is no value, but it is what the user has typed.
  const [refused, setRefused, forgetRefused] = useKept<{ [Key in keyof Values]?: string }>(
    `${PLAIN}${name}/refused`,
    {},
  );
  const form = formOf(values, setValues);
  return {
    ...form,
    field: <Key extends keyof Values>(key: Key) => {
      const { value, onChange } = form.field(key);
      return {
        value: ((value === '' && refused[key]) || value) as Values[Key],
        onChange: (next: Values[Key], typed?: string) => {
          onChange(next);
          if (typed !== undefined)
            setRefused((old) => ({ ...old, [key]: next === '' ? typed : '' }));
        },
      };
    },
    forget: () => {
      forgetValues();
      forgetRefused();
    },
  };
}

/** What stands in the kept forms of a name, in any solution. */
export const keptForms = <Values extends object>(name: string): Values[] =>
  Object.entries(useKeptStore.getState().values).flatMap(([key, values]) =>
    key.endsWith(`/${PLAIN}${name}`) ? [values as Values] : [],
  );

/** Only the last run is ever shown: the results of all others would pile up for weeks. */
function dropEarlierRuns(mutationKey: string[]): void {
  const cache = queryClient.getMutationCache();
  const runs = cache.findAll({ mutationKey, exact: true });
  for (const run of runs.slice(0, -1)) if (run.state.status !== 'pending') cache.remove(run);
}

/** `useMutation` that is found again as it stands: under way, failed, or with its answer. */
export function useKeptMutation<Result, Input = void>(
  name: string,
  options: MutationOptions<Result, Input>,
) {
  const mutationKey = [useKey(name)];
  const { mutate } = useMutation({
    ...options,
    mutationKey,
    gcTime: Infinity,
    onMutate: (...started) => {
      dropEarlierRuns(mutationKey);
      return options.onMutate?.(...started);
    },
  });
  const all = useMutationState<MutationState<Result, Error, Input>>(
    { filters: { mutationKey, exact: true } },
    queryClient,
  );
  const last = all.at(-1);
  return {
    mutate,
    isPending: last?.status === 'pending',
    data: last?.data,
    error: last?.error ?? null,
    variables: last?.variables,
    /** 0 before the first. */
    submittedAt: last?.submittedAt ?? 0,
  };
}
