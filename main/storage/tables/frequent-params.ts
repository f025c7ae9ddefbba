import type { Table } from './table.ts';

export interface FrequentParamRow {
  id: string;
  tool_id: string;
  param_key: string;
  param_value: string;
  usage_count: number;
  last_used_at: string;
}

export const frequentParams: Table = {
  name: 'frequent_params',
  create: [
    `CREATE TABLE IF NOT EXISTS frequent_params (
      id TEXT PRIMARY KEY,
      tool_id TEXT NOT NULL,
      param_key TEXT NOT NULL,
      param_value TEXT NOT NULL,
      usage_count INTEGER DEFAULT 1,
      last_used_at TEXT DEFAULT (datetime('now'))
    )`,
    'CREATE INDEX IF NOT EXISTS idx_frequent_params_tool ON frequent_params(tool_id)',
    'CREATE INDEX IF NOT EXISTS idx_frequent_params_usage ON frequent_params(usage_count DESC)',
  ],
};
