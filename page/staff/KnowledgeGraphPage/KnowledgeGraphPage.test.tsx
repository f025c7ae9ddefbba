/*
 * Checks the graph built from the real catalogue, the matching of file names to categories, and
 * the connection rows of the detail pane. The expected counts follow from the catalogue's entries,
 * so a change there has to be carried over here.
 */
import { expect, test, vi } from 'vitest';
import { mount } from '#page/testing/mount.tsx';
import { buildKnowledgeGraph } from './build-graph.ts';
import { matchKnowledgeCategory } from './categories.ts';
import { NodeDetailPane } from './NodeDetailPane.tsx';

const graph = buildKnowledgeGraph();
/**
 * The "!" only quiets the type checker: an unknown id still gives undefined, which the test of
 * 'solution:hr' relies on.
 */
const node = (id: string) => graph.nodes.find((one) => one.id === id)!;

test('the catalogue as a graph', () => {
  // There are fewer pairs than edges because a rule gets one edge per file, even when several
  // files fall into the same category.
  const pairs = new Set(graph.edges.map(({ source, target }) => `${source} ${target}`));
  expect([graph.nodes.length, graph.edges.length, pairs.size]).toEqual([113, 157, 143]);
  expect(node('knowledge:finance:VAT').refCount).toBe(6);
  expect(node('solution:hr')).toBeUndefined();
  expect(node('rule:invest:invest_torva_factors').label).toBe('torva factors');
  expect(node('rule:insurance_cs:claims_workflow').label).toBe('claims workflow');
});

// The match ignores case and does not simply take the first category: 'VAT' and '激活' win from
// second place.
test.each([
  ['02_Corporate_income_TAX', ['企业所得税', 'VAT'], 'VAT'],
  ['01_activation', ['留存', '激活'], '激活'],
  ['03_construction_tax', ['定额', '取费'], '定额'],
  ['01_vat_rules', [], undefined],
])('%s among %j is %s', (file, categories, expected) => {
  expect(matchKnowledgeCategory(file, categories)).toBe(expected);
});

// The finance agent has 14 edges, for 8 categories, 5 rules and 1 solution, but the pane stops at
// ten rows. The rule shows its owner first, then one row per file, repeats included.
test.each([
  [
    'agent:finance',
    'VAT拥有 企业所得税拥有 个税拥有 会计准则拥有 审计拥有 税务筹划拥有 社保拥有 发票拥有 tax rates拥有 deduction limits拥有',
  ],
  ['rule:finance:finance_tax_rates', '财务拥有 VAT引用 VAT引用 个税引用 VAT引用'],
])('the connections of %s', async (id, expected) => {
  await mount(<NodeDetailPane graph={graph} node={node(id)} onSelect={vi.fn()} />);
  expect([...document.querySelectorAll('li')].map((row) => row.textContent).join(' ')).toBe(
    expected,
  );
});
