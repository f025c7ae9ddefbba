const STOP_WORDS = new Set(
  (
    '的 了 在 是 我 有 和 就 不 人 都 一 一个 上 也 很 到 说 要 去 你 会 着 没有 看 好 自己 这 他 她 它 们 这个 那个 ' +
    '什么 怎么 如何 多少 可以 能 吗 呢 啊 哦 请 帮 帮我 一下 需要 想 问 请问'
  ).split(' '),
);

const PASSES = [/[a-z][a-z0-9-]+/g, /[\d,]+(?:\.\d+)?/g, /[\u4e00-\u9fff]{2,6}/g];

/** The keywords of a text: Latin words, then numbers, then Chinese phrases, each once. */
export function tokenize(text: string): string[] {
  const lower = text.toLowerCase();
  const words = PASSES.flatMap((pattern) => lower.match(pattern) ?? []);
  return [...new Set(words)].filter((word) => word.length > 1 && !STOP_WORDS.has(word));
}

/** Counts how many of the keywords a sentence holds, wherever in its words they stand. */
export function keywordCounter(keywords: readonly string[]): (sentence: string) => number {
  const wanted = new Set(keywords);
  const lengths = [...new Set(keywords.map(({ length }) => length))];
  return (sentence) => {
    const lower = sentence.toLowerCase();
    const found = new Set<string>();
    for (const length of lengths) {
      for (let at = 0; at + length <= lower.length; at += 1) {
        const part = lower.slice(at, at + length);
        if (wanted.has(part)) found.add(part);
      }
    }
    return found.size;
  };
}
