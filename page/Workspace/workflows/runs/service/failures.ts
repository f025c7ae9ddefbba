import {
  errorStatusOf,
  failureText,
  isTimeout,
  refusalText,
  ServiceError,
} from '#page/service/errors.ts';
import { lookUp } from '#page/ui/format/index.ts';
import { runError, type RunError } from '../errors.ts';

/** Carries the kind of an error along. */
export class RunFailure extends Error {
  readonly error: RunError;

  constructor(error: RunError) {
    super(error.text);
    this.name = 'RunFailure';
    this.error = error;
  }
}

const KINDS = {
  401: 'signIn',
  402: 'quota',
  403: 'forbidden',
  404: 'missing',
  408: 'timeout',
  413: 'tooLarge',
  429: 'quota',
} as const;

const kindOf = (status: number) =>
  lookUp(KINDS, String(status)) ?? (status >= 500 ? 'service' : 'refused');

/** Why the service refused, where it tells the user. */
export const reasonOf = (failure: unknown): string | undefined =>
  failure instanceof ServiceError ? refusalText(failure.body) : undefined;

/** Of a request that brought no answer, or a refusal. */
export function errorOf(failure: unknown): RunError {
  if (failure instanceof RunFailure) return failure.error;
  if (isTimeout(failure)) return runError('timeout');
  if (failure instanceof TypeError) return runError('network');
  const status = errorStatusOf(failure);
  const reason = reasonOf(failure);
  // A reason says more than a status, also of what can be done.
  if (reason && status !== 401 && !(status && status >= 500)) return runError('refused', reason);
  return status
    ? runError(kindOf(status), reason)
    : runError('failed', failureText(failure, '请求失败'));
}

/** What an event of a stream says, which has no status: Chinese words are meant for the user, others are a machine's. */
export function errorToldIn(words: string | undefined, otherwise: string): RunError {
  if (!words) return runError('failed', otherwise);
  if (/\p{Script=Han}/u.test(words)) return runError('refused', words);
  const status = /\b(?:API|HTTP|status|code)\D{0,6}([45]\d\d)\b|^([45]\d\d)\b/i.exec(words);
  return status ? runError(kindOf(Number(status[1] ?? status[2]))) : runError('failed', words);
}
