/** Finds the snippet closest to a question by the character groups that they share, rare ones counting more. */

/** What is read of a long answer or question; the beginning says what it is about. */
const READ_LENGTH = 400;

/** Latin words, numbers, and all groups of two and three Chinese characters. */
export function tfidfTokenize(text: string): string[] {
  const lower = text.toLowerCase();
  const terms: string[] = lower.match(/[a-z][a-z0-9-]+|[\d.]+/g) ?? [];
  const chinese = lower.replace(/[^\u4e00-\u9fff]+/g, '');
  for (let at = 0; at < chinese.length - 1; at += 1) {
    terms.push(chinese.slice(at, at + 2));
    if (at + 3 <= chinese.length) terms.push(chinese.slice(at, at + 3));
  }
  return terms.filter((term) => term.length > 1);
}

/** A document's terms by their numbers, each with its weight, and the length of this vector. */
interface Vector {
  terms: number[];
  weights: number[];
  length: number;
}

export interface SearchIndex {
  /** Terms are numbered in the order of their first occurrence. */
  numbers: Map<string, number>;
  rarity: number[];
  /** In the order of the list that the index was built over. */
  documents: Vector[];
}

function numberOf(term: string, numbers: Map<string, number>): number {
  const known = numbers.get(term);
  if (known !== undefined) return known;
  numbers.set(term, numbers.size);
  return numbers.size - 1;
}

/** A term weighs its count as a share of the most frequent one's. */
function readDocument(text: string, numbers: Map<string, number>): Vector {
  const all = tfidfTokenize(text.slice(0, READ_LENGTH)).map((term) => numberOf(term, numbers));
  const terms: number[] = [];
  const counts: number[] = [];
  for (const term of Int32Array.from(all).toSorted()) {
    if (terms.at(-1) === term) counts.push((counts.pop() ?? 0) + 1);
    else {
      terms.push(term);
      counts.push(1);
    }
  }
  const most = Math.max(...counts);
  return { terms, weights: counts.map((count) => count / most), length: 0 };
}

export function buildTfIdfIndex(
  snippets: readonly { category: string; answer: string }[],
): SearchIndex {
  const numbers = new Map<string, number>();
  const documents = snippets.map(({ category, answer }) =>
    readDocument(`${category} ${answer}`, numbers),
  );
  const holders = new Int32Array(numbers.size);
  for (const { terms } of documents) for (const term of terms) holders[term]! += 1;
  const rarity = Array.from(holders, (count) => Math.log((snippets.length + 1) / (count + 1)) + 1);
  for (const document of documents) {
    const weights = document.weights.map((weight, at) => weight * rarity[document.terms[at]!]!);
    const squares = weights.reduce((sum, weight) => sum + weight * weight, 0);
    Object.assign(document, { weights, length: Math.sqrt(squares) });
  }
  return { numbers, rarity, documents };
}

/** The question's terms that documents hold, with their weights, and the length of the whole vector. */
function readQuery(query: string, { numbers, rarity }: SearchIndex) {
  const counts = new Map<string, number>();
  for (const term of tfidfTokenize(query.slice(0, READ_LENGTH))) {
    counts.set(term, (counts.get(term) ?? 0) + 1);
  }
  const most = Math.max(...counts.values());
  const wanted = new Map<number, number>();
  let squares = 0;
  for (const [term, count] of counts) {
    const number = numbers.get(term) ?? -1;
    const weight = (count / most) * (rarity[number] ?? 1);
    wanted.set(number, weight);
    squares += weight * weight;
  }
  return { wanted, length: Math.sqrt(squares) };
}

/** The most similar document by its place in the list, if it reaches the threshold. */
export function semanticSearch(
  index: SearchIndex,
  query: string,
  threshold = 0.25,
): { at: number; similarity: number } | undefined {
  const asked = readQuery(query, index);
  let best = { at: -1, similarity: 0 };
  for (const [at, { terms, weights, length }] of index.documents.entries()) {
    let product = 0;
    for (const [place, term] of terms.entries()) {
      product += (asked.wanted.get(term) ?? 0) * weights[place]!;
    }
    const similarity = product && product / (asked.length * length);
    if (similarity > best.similarity) best = { at, similarity };
  }
  return best.at >= 0 && best.similarity >= threshold ? best : undefined;
}
