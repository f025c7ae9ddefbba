import * as z from 'zod/mini';
import { checked } from '../support/values/checked.ts';
import { maybe } from '../support/values/maybe.ts';

export const limit = maybe(z.union([z.number().check(z.gte(0)), z.literal(Infinity)]));
export const text = maybe(z.string());
export const texts = maybe(z.array(z.string()));
export const headerRow = maybe(z.int().check(z.gte(0)));

/** For channels that never fail the call: a request of the wrong shape gets the channel's own failure record. */
export function answer<Request, Result>(
  schema: z.ZodMiniType<Request>,
  work: (request: Request) => Promise<Result>,
  failed: (error: string) => Result,
): (request: unknown) => Promise<Result> | Result {
  return (request) => {
    try {
      return work(checked(schema, request));
    } catch (error) {
      return failed((error as Error).message);
    }
  };
}
