import type { FrequentParam } from '#bridge/records/memory.ts';
import { countParamUse, listTopParams } from '../../storage/tables/frequent-params.ts';
import { db } from '../../storage/database/link.ts';
import { listOrEmpty } from './state.ts';

const MAX_LENGTH = 500;
/** More than any tool has; each costs a search through the tool's rows. */
const MAX_PARAMS = 100;

/** Counts how often each value of a tool's parameters was used. */
export function recordParamUsage(toolId: string, params: Record<string, unknown> = {}): void {
  for (const [key, value] of Object.entries(params).slice(0, MAX_PARAMS)) {
    if (!db || value === undefined || value === null) continue;
    const text = typeof value === 'string' ? value : JSON.stringify(value);
    if (text.length <= MAX_LENGTH) countParamUse(db, toolId, key, text);
  }
}

export const getTopParams = (toolId?: string, limit?: number): FrequentParam[] =>
  listOrEmpty((from) => listTopParams(from, toolId, limit ?? 20)).map((row) => ({
    toolId: row.tool_id,
    paramKey: row.param_key,
    paramValue: row.param_value,
    usageCount: row.usage_count,
    lastUsedAt: row.last_used_at,
  }));
