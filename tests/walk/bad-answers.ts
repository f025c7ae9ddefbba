import type { Route } from 'playwright-core';

type Change = (value: unknown) => unknown;

/** Keeps the answer's shape, so that every row is still drawn, and changes each value in it. */
const everyValue =
  (change: Change): Change =>
  (value) => {
    const deeper = everyValue(change);
    if (Array.isArray(value)) return value.map(deeper);
    if (value === null || typeof value !== 'object') return change(value);
    return Object.fromEntries(Object.entries(value).map(([key, part]) => [key, deeper(part)]));
  };

/** Lists and records are there, and hold nothing. */
const hollow: Change = (value) => {
  if (Array.isArray(value)) return [null];
  if (value === null || typeof value !== 'object') return null;
  return Object.fromEntries(
    Object.entries(value).map(([key, part]) => [key, Array.isArray(part) ? [null] : null]),
  );
};

const otherType: Change = (value) => (typeof value === 'string' ? { value: [1] } : '很多');

export const changed =
  (change: Change) =>
  async (route: Route): Promise<void> => {
    const response = await route.fetch();
    if (!response.headers()['content-type']?.includes('json')) return route.fulfill({ response });
    return route.fulfill({ response, json: change(await response.json()) });
  };

/** What a service in a bad state may answer in place of its records. */
export const BAD_ANSWERS: Record<string, (route: Route) => Promise<void>> = {
  'refuses everything': (route) =>
    route.fulfill({
      status: 500,
      headers: { 'access-control-allow-origin': '*' },
      json: { detail: '服务暂时不可用' },
    }),
  'answers with nulls': changed(everyValue(() => null)),
  'answers with hollow records': changed(hollow),
  'answers with wrong types': changed(everyValue(otherType)),
};
