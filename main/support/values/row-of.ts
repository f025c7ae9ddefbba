/** A table's row for a key from outside, which may be anything: `constructor` names no row. */
export const rowOf = <Row>(table: Readonly<Record<string, Row>>, key: unknown): Row | undefined =>
  typeof key === 'string' && Object.hasOwn(table, key) ? table[key] : undefined;
