import {
  errorStatusOf,
  failureText,
  isChinese,
  isTimeout,
  refusalOf,
  statusOf,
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

/** Whether the service says why it refused. That it doesn't know a path, which it says in English, is no reason. */
export function givesReason(failure: unknown): boolean {
  const reason = refusalOf(failure);
  return reason !== undefined && (isChinese(reason) || statusOf(failure) !== 404);
}

/** Chinese words are meant for the user. Before others stands what they mean. */
const withWords = (kind: RunError['kind'], words: string): RunError =>
  runError(
    kind,
    isChinese(words) || kind === 'refused' ? words : `${runError(kind).text}：${words}`,
  );

/** Of a request that brought no answer, or a refusal. */
export function errorOf(failure: unknown): RunError {
  if (failure instanceof RunFailure) return failure.error;
  if (isTimeout(failure)) return runError('timeout');
  if (failure instanceof TypeError) return runError('network');
  const status = errorStatusOf(failure);
  const reason = refusalOf(failure);
  if (!status) return errorToldIn(reason, failureText(failure, '请求失败'));
  const kind = kindOf(status);
  if (!reason) return runError(kind);
  // A reason says more than a status, also of what can be done.
  const isExplained = isChinese(reason) && status !== 401 && status < 500;
  return withWords(isExplained ? 'refused' : kind, reason);
}

/** What a machine's words are about, where they name no status. */
const SUBJECTS = [
  [/Authorization/i, 'signIn'],
  [/not found/i, 'missing'],
  [/timeout|timed out/i, 'timeout'],
  [/Internal/, 'service'],
  [/NetworkError|fetch/, 'network'],
] as const;

/** What an answer or an event of a stream says that has no status. */
export function errorToldIn(words: string | undefined, otherwise: string): RunError {
  if (!words) return runError('failed', otherwise);
  if (isChinese(words)) return runError('refused', words);
  const status = /\b[45]\d\d\b/.exec(words)?.[0];
  const kind = status
    ? kindOf(Number(status))
    : SUBJECTS.find(([subject]) => subject.test(words))?.[1];
  return kind ? withWords(kind, words) : runError('failed', words);
}
