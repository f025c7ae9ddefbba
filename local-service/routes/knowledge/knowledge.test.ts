/*
 * Tests the knowledge routes through a service made for tests: the graph, the counting of uploads
 * and the design engine. Each test signs in for itself and speaks to the routes by address, while
 * the graph data is also imported to compare the answers with their source.
 */
import { strFromU8, unzipSync } from 'fflate';
import { expect, test } from 'vitest';
import { formWith, testService } from '#local-service/core/testing.ts';
import { faultsOf } from '#main/docgen/testing/inspect.ts';
import { graph } from './graph-data.ts';

const signIn = testService();

test('the knowledge graph holds together', async () => {
  const { get } = signIn();
  const ids = new Set(graph.nodes.map(({ id }) => id));
  for (const { source, target } of graph.edges)
    expect(ids.has(source) && ids.has(target)).toBe(true);
  // The limits are wide enough to leave out no industry, so the sizes must add up to the whole
  // graph.
  const { communities } = await get<{ communities: { id: number; size: number }[] }>(
    '/api/graph/communities?min_size=5&limit=100',
  );
  expect(communities.reduce((sum, { size }) => sum + size, 0)).toBe(graph.nodes.length);

  // Part of a name, which only one company contains.
  const { results } = await get<{ results: { id: string; degree: number }[] }>(
    `/api/graph/search?q=${encodeURIComponent('示例锂')}&limit=30`,
  );
  const [found] = results;
  const near = await get<{ nodes: object[]; edges: object[] }>(
    `/api/graph/neighbors/${encodeURIComponent(found!.id)}?depth=1&limit=50`,
  );
  // Holds for nodes too because no two edges join this company to the same neighbour, and its
  // degree is far below the limit of 50.
  expect(near.edges).toHaveLength(found!.degree);
  expect(near.nodes).toHaveLength(found!.degree);
});

test('a knowledge base counts what is added to it', async () => {
  const { get, post } = signIn();
  const bases = async () => {
    const path = '/admin/knowledge/list?agent_id=legal&page_size=20';
    const list = await get<{ knowledge_bases: { id: string; document_count: number }[] }>(path);
    return list.knowledge_bases;
  };

  // The id is taken from the list, as the page would do, since the upload counts under exactly
  // that id.
  const [base] = await bases();
  await post(`/admin/knowledge/upload/${base!.id}`, formWith('办法.md', 'x'));
  expect((await bases())[0]!.document_count).toBe(base!.document_count + 1);
});

test(
  'Markdown becomes files of each kind; what can not be made is said in plain words',
  { tags: 'linux' },
  async () => {
    const { call } = signIn();
    // The title has characters that XML must escape, and forty points are too many for one slide.
    const markdown = `---\ntitle: 季度 <报告> & 展望\n---\n# 一\n\n${'- 一条要点\n'.repeat(40)}\n---\n# 二\n\n| a | b |\n|---|---|\n| 1 | 2 |`;
    const generate = (more: object) => call('POST', '/api/design/generate', { markdown, ...more });
    // The first bytes by which each format is known; a PPTX is a zip and starts with PK. Latin-1
    // maps one byte to one character, so 0x89 survives the comparison.
    const starts: Record<string, string> = { png: '\x89PNG', pdf: '%PDF', pptx: 'PK', svg: '<svg' };
    for (const [format, start] of Object.entries(starts)) {
      const bytes = Buffer.from(await (await generate({ format, page: 0 })).arrayBuffer());
      expect(bytes.subarray(0, start.length).toString('latin1')).toBe(start);
    }
    const refused = await generate({ format: 'pdf', page: 99 });
    expect([refused.status, await refused.text()]).toEqual([
      422,
      expect.stringMatching(/^只有 \d+ 页$/),
    ]);

    // Without a page the whole deck is made.
    const deck = new Uint8Array(await (await generate({ format: 'pptx' })).arrayBuffer());
    expect(await faultsOf(deck, 'pptx')).toEqual([]);
    const parts = unzipSync(deck);
    expect(parts).toHaveProperty(['ppt/slides/slide4.xml']);
    // PowerPoint refuses a file that declares a part and lacks it.
    const types = strFromU8(parts['[Content_Types].xml']!);
    // The name goes in as an array, since a plain string would be split at its dots.
    for (const [, name] of types.matchAll(/PartName="\/([^"]+)"/g))
      expect(parts).toHaveProperty([name!]);
    expect(strFromU8(parts['ppt/slides/slide1.xml']!)).toContain('季度 &lt;报告&gt; &amp; 展望');
  },
);
