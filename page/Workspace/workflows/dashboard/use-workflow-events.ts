import { useEffect, useEffectEvent, useState } from 'react';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { getDeviceId } from '#page/service/client.ts';
import { path } from '#page/service/requests/request.ts';
import { record, text, type Infer } from '#page/service/requests/schema.ts';
import { openSocket } from '#page/service/streams/socket.ts';

const workflowEvent = record({ type: text, data: record({ instance_id: text }) });
type WorkflowEvent = Infer<typeof workflowEvent>;

interface WorkflowEventsOptions {
  agentName: string;
  userId: string;
  onEvent: (event: WorkflowEvent) => void;
}

/** Hands on what an engine reports of its workflows, for as long as the view is shown. */
export function useWorkflowEvents({ agentName, userId, onEvent }: WorkflowEventsOptions) {
  const [connected, setConnected] = useState(false);
  const onMessage = useEffectEvent((event: WorkflowEvent) => {
    if (event.type.startsWith('workflow.')) onEvent(event);
  });

  useEffect(() => {
    const close = openSocket(path`/ws/${agentName}/events`, {
      // The engine wants the token in the address, which is why the address is never logged.
      query: () => ({
        user_id: userId,
        device_id: getDeviceId(),
        token: useAuthStore.getState().token,
      }),
      schema: workflowEvent,
      onMessage: (event) => onMessage(event),
      onConnectionChange: setConnected,
    });
    return () => {
      close();
      setConnected(false);
    };
  }, [agentName, userId]);

  return { connected };
}
