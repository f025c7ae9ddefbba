import { useRef, useState } from 'react';
import { reload } from '#page/service/queries/query.ts';
import type { StartedInstance } from '../../engine/records.ts';
import { keyOf } from '../api.ts';

/** Which instance is unfolded: one at a time, in whichever list shows it. */
export function useInstanceSelection() {
  const [selectedId, setSelectedId] = useState<string>();
  const justStarted = useRef(false);
  return {
    selectedId,
    toggle: (id: string) => setSelectedId(id === selectedId ? undefined : id),
    showStarted: async ({ instance_id }: StartedInstance) => {
      await reload(keyOf('dashboard'));
      justStarted.current = true;
      setSelectedId(instance_id);
    },
    /** For the unfolded row. The buttons that start a workflow stand far below the list. */
    revealRef: (row: HTMLElement | null) => {
      if (!row || !justStarted.current) return;
      justStarted.current = false;
      row.scrollIntoView({ block: 'center' });
    },
  };
}

export type InstanceSelection = ReturnType<typeof useInstanceSelection>;
export type OnStarted = InstanceSelection['showStarted'];
