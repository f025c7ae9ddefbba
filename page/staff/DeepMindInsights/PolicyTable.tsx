/*
 * Lists policy settings for development and production side by side, with their ratio. Rows follow
 * the answer's keys, so a new dimension appears without a change here.
 */
import { Table, type Column } from '#page/ui/data/Table.tsx';
import { lookUp } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import type { Insights } from './records.ts';

const POLICY_DIMENSION_LABELS = {
  annealing_horizon: '退火范围',
  temperature_init: '初始温度',
  diversity_weight: '多样性权重',
  cache_ttl: '缓存有效期',
  kb_min_confidence: 'KB 最低置信度',
};

type Row = Insights['policy'][string] & { key: string; label: string };

/** Where development and production are set alike, the row steps back. */
const column = (head: string, field: keyof Row): Column<Row> => ({
  head,
  figure: field !== 'label',
  // Every cell compares the same two fields, so a row fades or stands out as a whole: 3 and 3 is
  // faint, 10 and 6 is strong. An empty text becomes a hyphen.
  cell: (row) => (
    <span className={row.development === row.production ? 'text-faint' : 'font-strong'}>
      {row[field] || '-'}
    </span>
  ),
});

const COLUMNS = [
  column('维度', 'label'),
  column('开发', 'development'),
  column('生产', 'production'),
  column('比值', 'asymmetry_ratio'),
];

export function PolicyTable({ policy }: Pick<Insights, 'policy'>) {
  // A dimension without a label is shown by its key, as `retries` would be. `key` and `label` come
  // after the spread so that the answer can't replace them.
  const rows = Object.entries(policy).map(([key, values]) => ({
    ...values,
    key,
    label: lookUp(POLICY_DIMENSION_LABELS, key) ?? key,
  }));
  return (
    <Section title="P3：环境策略非对称">
      <Card flush>
        <Table
          label="开发环境与生产环境的策略"
          rows={rows}
          rowKey={({ key }) => key}
          columns={COLUMNS}
        />
      </Card>
    </Section>
  );
}
