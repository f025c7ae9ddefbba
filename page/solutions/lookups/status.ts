import { useAuthStore } from '../../service/sign-in/auth-store.ts';
import { errorStatusOf, ServiceError } from '../../service/errors.ts';
import { requestJson } from '../../service/requests/request.ts';
import { list, optional, record, text } from '../../service/requests/schema.ts';
import { getSolution } from '../catalogue.ts';
import type { SolutionStatus } from '../records.ts';

interface SolutionStatusEntry {
  id: string;
  /** A word that we don't know closes the solution like any other. */
  status?: string;
}

const statusList = list(record({ id: text, status: optional(text) }), 'solutions');

/** What the service last said: statuses other than "available", the ids it named, and when (0: never). */
export const solutionStatusCache = {
  statuses: new Map<string, SolutionStatus>(),
  listed: new Set<string>(),
  fetchedAt: 0,
};

/** Raised with every change of user: an answer that was asked for before it says nothing about this one. */
let round = 0;

export function resetSolutionStatuses(): void {
  round += 1;
  takeList([], 0);
}

function takeList(entries: SolutionStatusEntry[], fetchedAt: number): void {
  const { statuses, listed } = solutionStatusCache;
  statuses.clear();
  listed.clear();
  for (const { id, status } of entries) {
    listed.add(id);
    if (status && status !== 'available') statuses.set(id, status as SolutionStatus);
  }
  solutionStatusCache.fetchedAt = fetchedAt;
}

export function getSolutionStatus(id: string): SolutionStatus {
  const { statuses, listed, fetchedAt } = solutionStatusCache;
  if (fetchedAt > 0 && !listed.has(id)) return 'disabled';
  return statuses.get(id) ?? getSolution(id)?.status ?? 'available';
}

/** Some accounts are limited to a few solutions. */
export function isAllowedSolution(id: string): boolean {
  const allowed = useAuthStore.getState().user?.allowedSolutions;
  return !allowed?.length || allowed.includes(id);
}

/** Open to this user: the service offers the solution, and the account isn't limited to others. */
export const isSelectableSolution = (id: string): boolean =>
  getSolutionStatus(id) === 'available' && isAllowedSolution(id);

/** Asks the service which solutions the user may see. Without a usable answer the last one keeps deciding. */
export async function fetchSolutionStatuses(): Promise<ReadonlyMap<string, SolutionStatus>> {
  const asked = round;
  try {
    const solutions = await requestJson('/api/v1/solutions', statusList, { timeoutMs: 10_000 });
    if (solutions.length === 0) {
      console.warn(
        '[SolutionRouter] API returned 0 solutions – skipping cache update, falling back to local registry',
      );
    } else if (asked === round) {
      takeList(solutions, Date.now());
    }
  } catch (error) {
    if (error instanceof ServiceError && errorStatusOf(error)) {
      const body = typeof error.body === 'string' ? error.body : JSON.stringify(error.body);
      console.error('[SolutionRouter] non-ok response body (first 500 chars):', body.slice(0, 500));
    } else {
      console.warn(
        '[SolutionRouter] fetchSolutionStatuses failed – user may see unfiltered solutions:',
        error,
      );
    }
  }
  return solutionStatusCache.statuses;
}
