import { Scale } from 'lucide-react';
import { useGrowingList } from '#page/ui/data/use-growing-list.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import type { ReconciliationResult } from './reconcile.ts';
import { ReconResultCard } from './ReconResultCard.tsx';

export function ReconResults({ results }: { results: ReconciliationResult[] }) {
  const { shown, moreRef } = useGrowingList(results);
  return (
    <Card flush>
      {results.length === 0 && (
        <EmptyState icon={Scale} title="尚无对账结果" text="导入 CSV 后点击「执行对账」" />
      )}
      <ul className="divide-y divide-line">
        {shown.map((result) => (
          <ReconResultCard key={result.settlementId} result={result} />
        ))}
      </ul>
      {moreRef && <div ref={moreRef} className="h-px" />}
    </Card>
  );
}
