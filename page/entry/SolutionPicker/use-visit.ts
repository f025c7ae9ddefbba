import { useState } from 'react';
import { useLocation, useNavigate } from 'react-router';
import { useMutation } from '#page/service/queries/query.ts';
import { matchIntake, type IntakeMatch } from './search/intake.ts';

/** What the user did on the screen so far. */
interface Visit {
  typed: string;
  /** The last answer and the description that it belongs to. */
  found?: IntakeMatch;
  catalogueShown: boolean;
  /** All of the catalogue, whatever is typed. */
  unfiltered: boolean;
  /** The solution whose story the user went to read. */
  left?: string;
  /** The solution that the user works in and may want to go back to. */
  cameFrom?: string;
}

const fresh: Visit = { typed: '', catalogueShown: false, unfiltered: false };

/** Looks for solutions; a visit goes on where it was when the user comes back from a solution's story. */
export function useVisit() {
  const before = useLocation().state as Partial<Visit> | null;
  const [visit, setVisit] = useState<Visit>({ ...fresh, ...before });
  const intake = useMutation({ mutationFn: matchIntake });
  const navigate = useNavigate();

  const change = (part: Partial<Visit>): void => setVisit((was) => ({ ...was, ...part }));

  const match = (query: string): void => {
    setVisit(({ found: last, ...was }) => ({
      ...was,
      typed: query,
      // The last suggestions stay until the next ones come; the last failure doesn't.
      ...(last && { found: { query: last.query, recommendations: last.recommendations } }),
    }));
    // Only the newest call's `onSuccess` runs.
    intake.mutate(query, {
      onSuccess: (found) =>
        change({
          found,
          catalogueShown: found.failure !== undefined || found.recommendations.length === 0,
          unfiltered: found.failure !== undefined,
        }),
    });
  };

  const readStory = (id: string): void => {
    const state = { ...visit, left: id };
    // Whichever way leads back, it leads back to this.
    void navigate('/pick', { replace: true, state });
    void navigate(`/solution/${id}`, { state });
  };

  return {
    ...visit,
    matching: intake.isPending,
    type: (typed: string) => change({ typed, unfiltered: false }),
    match,
    showCatalogue: (unfiltered: boolean) => change({ catalogueShown: true, unfiltered }),
    showAll: () => change({ unfiltered: true }),
    readStory,
  };
}
