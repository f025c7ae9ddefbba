/*
 * Shows the solution's statement of purpose with its profit metrics as a row of badges beneath.
 */
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Card } from '#page/ui/layout/Card.tsx';

/** What the solution earns its user. */
export function PurposeBanner({ solution }: { solution: SolutionDefinition }) {
  // Each metric is its own key, so the same text mustn't appear twice.
  return (
    <Card>
      <p className="font-strong">{solution.entrepreneurPurpose}</p>
      <div className="mt-2 flex flex-wrap gap-2">
        {solution.profitMetrics.map((metric) => (
          <Badge key={metric}>{metric}</Badge>
        ))}
      </div>
    </Card>
  );
}
