/*
 * Lists the results as cards, or an empty state when there are none, and hands each card the
 * outdated flag that hides its write button.
 */
import { Scale } from 'lucide-react';
import { GrowingList } from '#page/ui/data/GrowingList.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import type { ReconciliationResult } from './reconcile.ts';
import { ReconResultCard } from './ReconResultCard.tsx';

interface ReconResultsProps {
  results: ReconciliationResult[];
  /** Orders, rules or ledger have changed since: nothing is written from these. */
  outdated: boolean;
}

/**
 * The settlement id can serve as the key because a settlement belongs to one brand and month, and
 * each such group gives at most one result.
 */
export function ReconResults({ results, outdated }: ReconResultsProps) {
  return (
    <Card flush>
      {results.length === 0 && (
        <EmptyState icon={Scale} title="尚无对账结果" text="导入 CSV 后点击「执行对账」" />
      )}
      <ul className="divide-y divide-line">
        <GrowingList items={results}>
          {(result) => (
            <ReconResultCard key={result.settlementId} result={result} outdated={outdated} />
          )}
        </GrowingList>
      </ul>
    </Card>
  );
}
