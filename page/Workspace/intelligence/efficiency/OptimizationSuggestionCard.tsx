import { useMutation } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { formatDurationSeconds, formatPercent, formatYuan } from '#page/ui/format/index.ts';
import type { OptimizationSuggestion } from '../../shared/savings-records.ts';
import { dashboardQuery, decideSuggestion } from './api.ts';

interface OptimizationSuggestionCardProps {
  kind: string;
  suggestion: OptimizationSuggestion;
}

export function OptimizationSuggestionCard({ kind, suggestion }: OptimizationSuggestionCardProps) {
  const { mutate, isPending } = useMutation({
    mutationFn: (choice: 'accept' | 'dismiss') =>
      decideSuggestion(kind, suggestion.suggestion_id, choice),
    reloads: [dashboardQuery(kind).queryKey],
  });
  const byHand = formatDurationSeconds(suggestion.current_avg_seconds);
  const byAi = formatDurationSeconds(suggestion.estimated_ai_seconds);
  const gains = [
    `预估月省 ${formatYuan(suggestion.estimated_monthly_savings)}`,
    `释放 ${suggestion.estimated_time_saved_hours}h/月`,
    `置信度 ${formatPercent(suggestion.confidence)}`,
  ];
  return (
    <li className="flex items-center gap-4 px-4 py-3">
      <div className="min-w-0 flex-1 space-y-0.5 wrap-anywhere">
        <h3 className="font-strong">「{suggestion.step_display_name}」</h3>
        <p>{`你平均每次花 ${byHand}，AI 可以在 ${byAi} 完成 （快 ${suggestion.speedup_ratio}x）`}</p>
        <p className="text-caption text-muted">{gains.join(' · ')}</p>
      </div>
      <div className="flex gap-1">
        <Button size="small" disabled={isPending} onClick={() => mutate('accept')}>
          立即启用
        </Button>
        <Button size="small" look="quiet" disabled={isPending} onClick={() => mutate('dismiss')}>
          下次再说
        </Button>
      </div>
    </li>
  );
}
