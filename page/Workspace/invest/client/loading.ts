import { useState } from 'react';
import { failureText } from '#page/service/errors.ts';
import { queryOptions } from '#page/service/queries/query.ts';
import { investGet } from './client.ts';

type Sources<Name extends string> = {
  payloads: Partial<Record<Name, unknown>>;
  /** Of the first source that failed; else ''. */
  error: string;
};

/** Several requests that make one screen. One that fails keeps its last payload and doesn't stop the others. */
export const sourcesQuery = <Name extends string>(
  key: string,
  paths: Record<Name, string>,
  failed: string,
) =>
  queryOptions({
    queryKey: ['invest', key],
    queryFn: async ({ signal, client, queryKey }): Promise<Sources<Name>> => {
      const names = Object.keys(paths) as Name[];
      const answers = await Promise.allSettled(
        names.map((name) => investGet(paths[name], { signal })),
      );
      const payloads: Sources<Name>['payloads'] = {
        ...client.getQueryData<Sources<Name>>(queryKey)?.payloads,
      };
      let error = '';
      for (const [index, answer] of answers.entries()) {
        if (answer.status === 'fulfilled') payloads[names[index]!] = answer.value;
        else error ||= failureText(answer.reason, failed);
      }
      return { payloads, error };
    },
  });

/** A query's data, or that of an earlier key while the new one loads and after it has failed. */
export function useLastLoaded<Data>(data: Data | undefined) {
  const [last, setLast] = useState(data);
  if (data !== undefined && data !== last) setLast(data);
  return [data ?? last, setLast] as const;
}
