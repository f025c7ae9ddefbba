/*
 * Exposes the task hub over HTTP and a WebSocket. A new request is stored and pushed to a linked
 * desktop, while a polling client can fetch what no desktop has claimed and post results back.
 * Both ways work on the list from `dispatchesOf`, so a result may arrive by either.
 */
import { HttpError, routes, sockets, textOf } from '#local-service/http/routes.ts';
import {
  describeDesktops,
  distribute,
  HEARTBEAT_TIMEOUT_S,
  linkDesktop,
  PING_INTERVAL_S,
  unclaimed,
} from './desktops.ts';
import { dispatchesOf, handOut, newDispatch, REQUEST_TIMEOUT_S, takeResult } from './records.ts';

const hubRoutes = routes({
  // What a phone would call.
  'POST /api/v1/dispatch/requests': (request) => {
    const { prompt, agentName, expertId } = request.body;
    if (!textOf(prompt)) throw new HttpError(422, '缺少任务内容');
    const task = newDispatch({
      prompt: textOf(prompt),
      agent_name: textOf(agentName) || 'finance',
      expert_id: textOf(expertId),
    });
    // Goes in front because the list is kept latest first, and before `distribute`, which finds
    // its work in that list.
    dispatchesOf(request).unshift(task);
    distribute(request);
    return { requestId: task.request_id };
  },
  'GET /api/v1/dispatch/pending': (request) => ({
    requests: unclaimed(request).map((task) => handOut(task, request)),
  }),
  'POST /api/v1/dispatch/results': (request) => {
    if (!takeResult(request, request.body)) throw new HttpError(422, '缺少 requestId');
    return { success: true };
  },
  'GET /api/v1/dispatch/status': (request) => {
    // Reading the list also times out overdue tasks, so it comes before the desktops are
    // described: their `active_load` then leaves those tasks out.
    const tasks = dispatchesOf(request);
    const desktops = describeDesktops(request);
    return {
      connected_desktops: desktops.length,
      pending_requests: tasks.filter(({ status }) => status === 'pending').length,
      history_size: tasks.length,
      config: {
        jwt_enabled: true,
        ping_interval_s: PING_INTERVAL_S,
        heartbeat_timeout_s: HEARTBEAT_TIMEOUT_S,
        request_timeout_s: REQUEST_TIMEOUT_S,
      },
      reconnect_advice: { initial_delay_ms: 1000, backoff_multiplier: 2, max_delay_ms: 30_000 },
      zidever_details: desktops,
    };
  },
  'GET /api/v1/dispatch/history/list': (request) => ({
    dispatches: dispatchesOf(request).slice(0, Number(request.query.get('limit')) || 20),
  }),
});

export const dispatchRoutes = [...hubRoutes, ...sockets({ '/ws/dispatch': linkDesktop })];
