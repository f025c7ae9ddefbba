import { valueOfFact, type ExtractedFact, type MemorySummary } from '#bridge/records/memory.ts';
import { memoryLines } from './lines.ts';
import { Remark, ResultCard } from './ResultCard.tsx';

export const MemorySavedCard = ({ fact, saved }: { fact: ExtractedFact; saved: boolean }) => (
  <ResultCard sign="🧠" title="已记住">
    <p>
      {fact.key}: {valueOfFact(fact)}
    </p>
    {saved && <Remark>下次对话时会自动使用这个信息</Remark>}
  </ResultCard>
);

export function MemoryRecallCard({ summary }: { summary: MemorySummary }) {
  const lines = memoryLines(summary);
  if (lines.length === 0) {
    return (
      <ResultCard sign="💭" title="还没有记住任何用户信息">
        <Remark>在对话中告诉我你的信息，我会自动记住</Remark>
      </ResultCard>
    );
  }
  return (
    <ResultCard sign="💭" title="用户记忆">
      <ul className="space-y-1">
        {lines.map((line, at) => (
          <li key={at}>• {line}</li>
        ))}
      </ul>
    </ResultCard>
  );
}
