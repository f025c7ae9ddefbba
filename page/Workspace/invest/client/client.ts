import { request, requestJson, type RequestOptions } from '#page/service/requests/request.ts';
import type { Schema } from '#page/service/requests/schema.ts';
import { jsonIn } from '#page/service/requests/transport.ts';
import { unwrapInvestData } from './values.ts';

export const INVEST_API_BASE = '/api/invest';

/** The payload of an answer, to be read with the helpers of `values.ts` and `display.ts`. */
export const investGet = (path: string, options: RequestOptions = {}): Promise<unknown> =>
  request(INVEST_API_BASE + path, options, async (response) => {
    const body = await jsonIn(response, options);
    return body === undefined ? { detail: response.statusText } : unwrapInvestData(body);
  });

export const investPost = (path: string, body?: object, options?: RequestOptions) =>
  investGet(path, { ...options, method: 'POST', body });

/** For the workbenches beside the loop, whose answers have one shape and must be JSON. */
export const investJson = <Value>(path: string, schema: Schema<Value>, options?: RequestOptions) =>
  requestJson(INVEST_API_BASE + path, schema, options);
