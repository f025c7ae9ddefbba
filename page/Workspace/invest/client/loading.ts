import { useState } from 'react';
import { failureText } from '#page/service/errors.ts';
import { queryOptions } from '#page/service/queries/query.ts';
import type { Schema } from '#page/service/requests/schema.ts';
import { investGet } from './client.ts';

export interface Loaded<Payloads> {
  payloads: Partial<Payloads>;
  /** Of the first source that failed; else ''. */
  error: string;
}

/** Whether any source has ever answered. */
export const hasPayload = (loaded: Loaded<object> | undefined): boolean =>
  Object.keys(loaded?.payloads ?? {}).length > 0;

/** Several requests that make one screen. One that fails keeps its last payload and doesn't stop the others. */
export const sourcesQuery = <Payloads extends object>(
  key: string,
  sources: { [Name in keyof Payloads]: [path: string, schema: Schema<Payloads[Name]>] },
  failed: string,
) =>
  queryOptions({
    queryKey: ['invest', key],
    queryFn: async ({ signal, client, queryKey }): Promise<Loaded<Payloads>> => {
      const last = client.getQueryData<Loaded<Payloads>>(queryKey);
      const payloads: Partial<Payloads> = { ...last?.payloads };
      const names = Object.keys(sources) as (keyof Payloads)[];
      const answers = await Promise.allSettled(
        names.map(async (name) => {
          const [path, schema] = sources[name];
          payloads[name] = schema(await investGet(path, { signal }));
        }),
      );
      const failure = answers.find((answer) => answer.status === 'rejected');
      return { payloads, error: failure ? failureText(failure.reason, failed) : '' };
    },
  });

/** A query's data, or that of an earlier key while the new one loads and after it has failed. */
export function useLastLoaded<Data>(data: Data | undefined) {
  const [last, setLast] = useState(data);
  if (data !== undefined && data !== last) setLast(data);
  return [data ?? last, setLast] as const;
}
