import { useEffect, useRef, useState } from 'react';
import { WorkspaceNavStore } from '#page/Workspace/shared/navigation/nav-store.ts';
import type { StartedInstance } from '../../engine/records.ts';

/** Which instance is unfolded: one at a time, in whichever list shows it. The chat may name one, and its engine. */
export function useInstanceSelection(ownEngine: string) {
  const [asked] = useState(() => WorkspaceNavStore.getState().pendingInstance);
  const [engine, setEngine] = useState(asked?.engine ?? ownEngine);
  const [selectedId, setSelectedId] = useState(asked?.instanceId);
  const mustReveal = useRef(Boolean(asked));

  /** Before the list is loaded that has it. */
  function showStarted({ instance_id }: StartedInstance): void {
    mustReveal.current = true;
    setSelectedId(instance_id);
  }

  useEffect(() => {
    WorkspaceNavStore.getState().consumePendingInstance();
    // The chat can stand beside the dashboard.
    return WorkspaceNavStore.subscribe(() => {
      const next = WorkspaceNavStore.getState().consumePendingInstance();
      if (!next) return;
      setEngine(next.engine);
      mustReveal.current = true;
      setSelectedId(next.instanceId);
    });
  }, []);

  return {
    engine,
    selectedId,
    toggle: (id: string) => setSelectedId(id === selectedId ? undefined : id),
    showStarted,
    /** For the unfolded row. What led to it may stand far below the list, or in the chat. */
    revealRef: (row: HTMLElement | null) => {
      if (!row || !mustReveal.current) return;
      mustReveal.current = false;
      row.scrollIntoView({ block: 'center' });
    },
  };
}

export type InstanceSelection = ReturnType<typeof useInstanceSelection>;
export type OnStarted = InstanceSelection['showStarted'];
