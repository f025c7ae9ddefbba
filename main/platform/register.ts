import type { ChannelsOf } from '#bridge/contract.ts';
import { errorMessage, readable } from '../support/error-message.ts';
import { logger } from '../support/logger.ts';
import { anything, type Check, type Checks } from '../support/values/checked.ts';
import type { Accepted, CheckedHandler, CheckedHandlers, Passed } from './checked-handler.ts';
import { platform, type ChannelHandler } from './index.ts';

/** Proof that these channels are answered; the start adds them up and misses none. */
export interface Answered<Channel extends string> {
  readonly channels: readonly Channel[];
}

const guarded =
  (channel: string, answer: ChannelHandler): ChannelHandler =>
  async (...args) => {
    try {
      return await answer(...args);
    } catch (error) {
      logger.warn('Bridge', `${channel} failed`, { error: String(error) });
      throw readable(error);
    }
  };

/**
 * Registers a component's channels, the only way to do it. A handler that throws fails the page's call with the
 * error's message, or where that is the system's with a Chinese one; components that promise a result record answer
 * it themselves, through `attempting`.
 */
export function registerChannels<Table extends object>(
  table: Table,
  handlers: NoInfer<CheckedHandlers<Table>>,
): Answered<ChannelsOf<Table>> {
  const entries = Object.entries(handlers) as [ChannelsOf<Table>, ChannelHandler][];
  for (const [channel, answer] of entries)
    platform.windows.handle(channel, guarded(channel, answer));
  return { channels: entries.map(([channel]) => channel) };
}

function refusal(check: Check, value: unknown, at: number): string {
  const { message = `第 ${at + 1} 个参数格式不正确` } = check;
  return typeof message === 'string' ? message : message(value);
}

/**
 * A handler behind one check for each of its arguments: whatever the types say, anything may come over the bridge.
 * A wrong argument fails the call, unless `refused` answers.
 */
export function withArgs<const Each extends Checks, Result, Refused = never>(
  checks: Each,
  handler: (...args: Passed<Each>) => Result,
  refused?: (error: string) => Refused,
): CheckedHandler<Accepted<Each>, Result | Refused> {
  const answer = (...args: unknown[]): Result | Refused => {
    for (const [at, check] of checks.entries()) {
      if (check(args[at])) continue;
      const error = refusal(check, args[at], at);
      if (refused) return refused(error);
      throw new Error(error);
    }
    const passed: unknown = checks.map((check, at) =>
      check === anything ? args[at] : (args[at] ?? undefined),
    );
    return handler(...(passed as Passed<Each>));
  };
  return answer as CheckedHandler<Accepted<Each>, Result | Refused>;
}

/** For `refused`: a call with wrong arguments is passed over. */
export const ignored = (): undefined => undefined;

export const noArgs = <Result>(handler: () => Result) => withArgs([], handler);

/** For results of the form `{ success, error }`: what throws becomes a failure with its message. */
export async function attempt<Result extends { success: boolean }>(
  work: () => Result | Promise<Result>,
): Promise<Result | { success: false; error: string }> {
  try {
    return await work();
  } catch (error) {
    return { success: false, error: errorMessage(error) };
  }
}

/** `withArgs` for such results: a wrong argument is a failure like any other. */
export const attempting = <const Each extends Checks, Result extends { success: boolean }>(
  checks: Each,
  work: (...args: Passed<Each>) => Result | Promise<Result>,
) =>
  withArgs(
    checks,
    (...args: Passed<Each>) => attempt(() => work(...args)),
    (error) => ({ success: false as const, error }),
  );
