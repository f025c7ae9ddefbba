import { getSolution } from '#page/solutions/catalogue.ts';
import { solutionGroups } from '#page/solutions/order.ts';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { getSolutionStatus, isAllowedSolution } from '#page/solutions/lookups/status.ts';

export const normalizeSearchText = (text: string): string => text.toLowerCase().replace(/\s/g, '');

/** Either the solution speaks of what was typed, or what was typed, a whole sentence perhaps, names its trade. */
export function matchesSolutionQuery(solution: SolutionDefinition, typed: string): boolean {
  const wanted = normalizeSearchText(typed);
  const { id, name, tagline, description, entrepreneurPurpose } = solution;
  const { profitMetrics, keywords = [] } = solution;
  const texts = [id, name, tagline, description, entrepreneurPurpose, ...profitMetrics];
  return (
    normalizeSearchText([...texts, ...keywords].join('')).includes(wanted) ||
    keywords.some((keyword) => wanted.includes(normalizeSearchText(keyword)))
  );
}

interface CatalogueGroup {
  label: string;
  solutions: SolutionDefinition[];
}

/** What this user may see of the catalogue, narrowed by a text; groups without a solution are left out. */
export function findInCatalogue(typed: string): CatalogueGroup[] {
  const shown = (id: string): SolutionDefinition[] => {
    const solution = getSolution(id);
    if (!solution || getSolutionStatus(id) === 'disabled' || !isAllowedSolution(id)) return [];
    return matchesSolutionQuery(solution, typed) ? [solution] : [];
  };
  return solutionGroups
    .map(({ label, ids }) => ({ label, solutions: ids.flatMap(shown) }))
    .filter(({ solutions }) => solutions.length > 0);
}
