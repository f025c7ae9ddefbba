import * as z from 'zod/mini';

/** A field that may be missing. Answers of the service write that as null. */
export const maybe = <Value>(schema: z.ZodMiniType<Value>) =>
  z.pipe(
    z.nullish(schema),
    z.transform((value) => value ?? undefined),
  );

/** A field whose wrong value is not worth failing the whole request for. */
export { catch as withFallback } from 'zod/mini';
