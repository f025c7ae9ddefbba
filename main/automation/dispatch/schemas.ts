import * as z from 'zod/mini';
import type { DispatchConfig } from '#bridge/automation/dispatch.ts';
import { isRecord } from '../../support/values/checked.ts';
import { maybe, withFallback } from '../../support/values/maybe.ts';
import { serviceAddress } from '../../support/service-address.ts';
import { LONGEST_TIMER_MS } from '../../support/timers.ts';

const SUPPORTED_AGENTS = [
  'finance',
  'legal',
  'hr',
  'cost',
  'pulmonary',
  'sales',
  'growth',
  'invest',
  'transcribe',
  'insurance_cs',
  'crossborder',
  'cs',
  'education',
];

const text = withFallback(z.string(), '');
const period = z.number().check(z.positive(), z.maximum(LONGEST_TIMER_MS));
const count = withFallback(z.number(), 0);

/** A field that is missing or wrong takes its default. */
export function readConfig(given: unknown): DispatchConfig {
  const { http, ws } = serviceAddress();
  const schema = z.object({
    wsUrl: withFallback(z.string(), `${ws}/ws/dispatch`),
    apiBaseUrl: withFallback(z.string(), `${http}/api/v1`),
    authToken: text,
    pollIntervalMs: withFallback(period, 10_000),
    reconnectIntervalMs: withFallback(period, 1000),
    maxReconnectAttempts: withFallback(z.number(), 20),
    supportedAgents: withFallback(z.array(z.string()), SUPPORTED_AGENTS),
  });
  return schema.parse(isRecord(given) ? given : {});
}

const task = {
  agentName: text,
  expertId: withFallback(maybe(z.string()), undefined),
  prompt: text,
};

export const sendSchema = z.object({
  ...task,
  notifyChannels: withFallback(z.array(z.string()), ['zidever', 'in_app']),
});

/** Only the id is a must: without it no result can be returned. */
export const requestSchema = z.looseObject({
  ...task,
  requestId: z.string().check(z.minLength(1)),
  userId: text,
  source: text,
  notifyChannels: withFallback(z.array(z.string()), []),
  createdAt: text,
});

export const envelopeSchema = z.object({ type: text, payload: z.optional(z.unknown()) });
export const pendingSchema = z.object({ requests: z.array(z.unknown()) });

export const agentReplySchema = z.object({
  success: withFallback(z.boolean(), true),
  error: text,
  answer: text,
  response: text,
  summary: text,
  deliverables: withFallback(z.array(z.unknown()), []),
  tokens_in: count,
  tokens_out: count,
});
