import { requestJson } from '#page/service/requests/request.ts';
import {
  flag,
  list,
  number,
  optional,
  record,
  text,
  type Infer,
} from '#page/service/requests/schema.ts';

const hubZidever = record({
  client_id: text,
  device_name: text,
  active_load: number,
  last_pong_age_s: optional(number),
  agents: list(text),
  connected_at: text,
});
export type HubZidever = Infer<typeof hubZidever>;

const hubStatus = record({
  connected_desktops: number,
  pending_requests: number,
  history_size: number,
  config: optional(
    record({
      jwt_enabled: flag,
      ping_interval_s: optional(number),
      heartbeat_timeout_s: optional(number),
      request_timeout_s: optional(number),
    }),
  ),
  reconnect_advice: optional(
    record({
      initial_delay_ms: optional(number),
      backoff_multiplier: optional(number),
      max_delay_ms: optional(number),
    }),
  ),
  zidever_details: list(hubZidever),
});
export type HubStatus = Infer<typeof hubStatus>;

const hubDispatchRecord = record({
  request_id: text,
  status: text,
  agent_name: text,
  expert_id: text,
  source: text,
  created_at: text,
  prompt: text,
  result_summary: text,
  token_cost: number,
});
export type HubDispatchRecord = Infer<typeof hubDispatchRecord>;

export const getHubStatus = () => requestJson('/api/v1/dispatch/status', hubStatus);

export const getDispatchHistory = (limit: number) =>
  requestJson('/api/v1/dispatch/history/list', list(hubDispatchRecord, 'dispatches'), {
    query: { limit },
  });
