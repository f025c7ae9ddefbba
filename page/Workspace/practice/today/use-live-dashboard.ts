import { useQuery } from '#page/service/queries/query.ts';
import { dashboardQuery, NO_DATA, type TodayCardData } from './api.ts';
import type { DeadlineItem } from './deadlines.ts';

/**
 * The service's cards and deadlines, each taken by itself. Until it has some, and whenever it
 * fails, the demonstration's stand in, and say that they do.
 */
export function useLiveDashboard(
  solutionId: string,
  demoCards: TodayCardData[],
  makeDemoDeadlines: () => DeadlineItem[],
) {
  const { stat_cards = [], deadlines = [] } = useQuery(dashboardQuery(solutionId)).data ?? {};
  const cardsAreDemo = stat_cards.every(({ value }) => value === NO_DATA);
  const deadlinesAreDemo = deadlines.length === 0;
  return {
    cards: cardsAreDemo ? demoCards : stat_cards,
    cardsAreDemo,
    deadlines: deadlinesAreDemo ? makeDemoDeadlines() : deadlines,
    deadlinesAreDemo,
  };
}
