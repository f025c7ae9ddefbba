/** What would be lost if the program ended now, in words for the user. */
const underWay = new Set<{ what: string }>();

/** Names some work until it is done or called off: `await whileUnderWay('上传「合同.pdf」', sending)`. */
export async function whileUnderWay<Result>(
  what: string,
  work: Promise<Result>,
  signal?: AbortSignal,
): Promise<Result> {
  const entry = { what };
  underWay.add(entry);
  signal?.addEventListener('abort', () => underWay.delete(entry));
  try {
    return await work;
  } finally {
    underWay.delete(entry);
  }
}

export const workUnderWay = (): string[] => [...new Set([...underWay].map(({ what }) => what))];
