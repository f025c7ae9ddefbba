import { Emoji } from '#page/ui/data/Emoji.tsx';
import type { AnswerSource } from '../../stores/records.ts';
import { SourceCard } from './SourceCard.tsx';

/** Where an answer's statements come from. */
export function MessageSources({ sources }: { sources: AnswerSource[] }) {
  if (sources.length === 0) return null;
  return (
    <section aria-label="知识来源">
      <h3 className="flex items-center gap-2 py-1 text-caption text-muted">
        <Emoji>📚</Emoji> 知识来源（{sources.length}条）
      </h3>
      {sources.map((source, index) => (
        // Sources have no names of their own, and their order never changes.
        <SourceCard key={index} source={source} />
      ))}
    </section>
  );
}
