import { failureText, ServiceError } from '#page/service/errors.ts';
import { flag, member } from '#page/service/requests/schema.ts';
import {
  fetchCallStats,
  fetchEvents,
  fetchSummary,
  type SalesAutomationEvent,
  type SalesCallStats,
  type SalesPipelineSummary,
} from './api.ts';
import { SALES_DEMO_DATA, type NurtureStats } from './demo.ts';

interface Figures {
  summary?: SalesPipelineSummary;
  events?: SalesAutomationEvent[];
  calls?: SalesCallStats;
  /** Has no request: there are only the demonstration figures. */
  nurture?: NurtureStats;
}

export interface SalesBoard extends Figures {
  /** Which of the figures are invented: ours, while there is no service, or its own examples. */
  demo: (keyof Figures)[];
  /** Why the last refresh left something as it was. */
  problem?: string;
}

/** The service said no, which is not the same as no answer or an unreadable one. */
const isRefusal = (error: unknown) => error instanceof ServiceError && error.body !== undefined;

/** Replaces what it gets and keeps the rest; without a service all is demonstration data. */
export async function refreshSalesBoard(
  before: SalesBoard | undefined,
  signal: AbortSignal,
): Promise<SalesBoard> {
  const { problem: _, ...kept } = before ?? { demo: [] };
  const board: SalesBoard = kept;
  const load = async <Name extends keyof Figures>(
    name: Name,
    fetch: (signal: AbortSignal) => Promise<SalesBoard[Name]>,
  ) => {
    try {
      board[name] = await fetch(signal);
      const others = board.demo.filter((other) => other !== name);
      board.demo = member(flag, 'is_demo')(board[name]) ? [...others, name] : others;
    } catch (error) {
      if (name !== 'calls' && !isRefusal(error)) throw error;
      board.problem = `部分数据未能更新：${failureText(error)}`;
    }
  };
  try {
    await load('summary', fetchSummary);
    await load('events', fetchEvents);
    await load('calls', fetchCallStats);
    return board;
  } catch (error) {
    return {
      ...SALES_DEMO_DATA,
      demo: ['summary', 'events', 'calls', 'nurture'],
      problem: `以下为演示数据，并非您的真实业绩：${failureText(error)}`,
    };
  }
}
