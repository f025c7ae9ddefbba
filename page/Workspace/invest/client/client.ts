import { refusalText } from '#page/service/errors.ts';
import { request, requestJson, type RequestOptions } from '#page/service/requests/request.ts';
import type { Schema } from '#page/service/requests/schema.ts';
import { jsonIn } from '#page/service/requests/transport.ts';
import { pick, unwrapInvestData } from './values.ts';

export const INVEST_API_BASE = '/api/invest';

const wordsIn = (value: unknown) =>
  typeof value === 'string' ? refusalText({ detail: value }) : undefined;

/** The service's own words in a refusal, whichever of their forms they have. */
const investErrorText = (body: unknown, fallback: string): string =>
  [
    pick(body, 'detail'),
    pick(body, 'detail.message', 'detail.hint', 'detail.error'),
    pick(body, 'error'),
    pick(body, 'error.message', 'error.hint'),
  ]
    .map(wordsIn)
    .find(Boolean) ?? fallback;

/** For every request of this family: an analysis takes minutes where other requests take seconds. */
export const INVEST_OPTIONS = {
  timeoutMs: 300_000,
  refused: (status, serviceText, body) =>
    investErrorText(body, serviceText ?? (status < 300 ? '请求失败' : `请求失败 (${status})`)),
} satisfies RequestOptions;

/** The payload of an answer, to be read with the helpers of `values.ts` and `display.ts`. */
export function investGet(path: string, options?: RequestOptions): Promise<unknown> {
  const whole = { ...INVEST_OPTIONS, ...options };
  return request(INVEST_API_BASE + path, whole, async (response) => {
    const body = await jsonIn(response, whole);
    return body === undefined ? { detail: response.statusText } : unwrapInvestData(body);
  });
}

export const investPost = (path: string, body?: object, options?: RequestOptions) =>
  investGet(path, { ...options, method: 'POST', body });

/** For the workbenches beside the loop, whose answers have one shape and must be JSON. */
export const investJson = <Value>(path: string, schema: Schema<Value>, options?: RequestOptions) =>
  requestJson(INVEST_API_BASE + path, schema, { ...INVEST_OPTIONS, ...options });
