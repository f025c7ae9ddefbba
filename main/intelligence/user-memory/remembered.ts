import type { ExtractedFact } from '#bridge/records/memory.ts';
import { findFact } from '../../storage/tables/memory-facts.ts';
import { askedWith, readStatements } from './extract.ts';
import { listOrEmpty } from './state.ts';

const storedValue = ({ category, key }: Pick<ExtractedFact, 'category' | 'key'>) =>
  listOrEmpty((from) => [findFact(from, category, key)])[0]?.value;

/** What the memory holds of a message that it has learnt from, and the words that it took nothing from. */
export function rememberedFrom(message: string) {
  const { facts, rest } = readStatements(message, (fact) => {
    const stored = storedValue(fact);
    return stored !== undefined && stored !== fact.value;
  });
  return {
    facts: facts.filter((fact) => storedValue(fact) === fact.value),
    rest,
    asked: askedWith(message.trim()) !== '',
  };
}
