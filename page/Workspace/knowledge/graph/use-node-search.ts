/*
 * Keeps the typed text and the searched text apart, so that the field follows each key while the
 * service is asked only after a pause.
 */
import { useEffect, useState } from 'react';
import { useKept } from '#page/session/kept.ts';
import { keepPreviousData, useQuery } from '#page/service/queries/query.ts';
import { searchQuery } from './api.ts';

const PAUSE_MS = 400;

/** Searches for what was typed once the typing pauses. */
export function useNodeSearch() {
  const [text, setText] = useKept('graph/search', '');
  // Starts from the kept text, so a search that is still there on return needs no new pause.
  const [wanted, setWanted] = useState(text);
  useEffect(() => {
    const pause = setTimeout(() => setWanted(text), PAUSE_MS);
    // Each change cancels the wait of the one before; without this every key would lead to a
    // search.
    return () => clearTimeout(pause);
  }, [text]);
  // The previous hits stay until the next answer is in, so the list doesn't vanish between two
  // searches.
  const search = useQuery({ ...searchQuery(wanted), placeholderData: keepPreviousData });
  return { text, setText, result: search.data, error: search.error, searching: search.isFetching };
}

export type NodeSearch = ReturnType<typeof useNodeSearch>;
