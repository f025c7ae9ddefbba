import type { BackEndSide, ChannelsOf } from '#bridge/contract.ts';
import { errorMessage, readable } from '../support/error-message.ts';
import { logger } from '../support/logger.ts';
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
 * error's message, or where that is the system's with a Chinese one; components that promise a result record answer it themselves, through `attempt`.
 */
export function registerChannels<Table extends object>(
  table: Table,
  handlers: NoInfer<BackEndSide<Table>>,
): Answered<ChannelsOf<Table>> {
  const entries = Object.entries(handlers) as [ChannelsOf<Table>, ChannelHandler][];
  for (const [channel, answer] of entries)
    platform.windows.handle(channel, guarded(channel, answer));
  return { channels: entries.map(([channel]) => channel) };
}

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
