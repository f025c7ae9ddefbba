/*
 * Drives the designer panel through its visible labels and buttons, against a stubbed engine and a
 * stubbed bridge. Each test sets the engine's answers before it opens the panel, then reads the
 * page's text, the SVG nodes and edges, or the requests sent. The expected coordinates come from
 * the constants in geometry.ts, so a change there has to be carried over here.
 */
import { act } from 'react';
import { expect, test, vi } from 'vitest';
import { field, press, shown, type } from '#page/testing/mount.tsx';
import { openPanel, settled } from '#page/testing/open-panel.tsx';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { deferred, refusal, stubService } from '#page/testing/stub-service.ts';

const ENGINE = '/api/*/workflow-os';
const all = (selector: string) => [...document.querySelectorAll(selector)];
/**
 * Waits until the answer has been worked in. While an answer is deliberately held back, plain
 * `press` is used instead.
 */
const click = async (name: string) => {
  await press(name);
  await settled();
};

test('a canvas is made, validated and exported; a refusal keeps the name', async () => {
  const { bridge } = stubBridge({
    saveDownload: async (name) => ({ success: true, name, path: name }),
  });
  // A 409 does not count towards pausing the engine, so the second attempt below still goes out.
  stubService({ [`POST ${ENGINE}/designer/canvas`]: refusal(409, '画布数量已达上限') });
  await openPanel('designer');
  expect(shown()).toContain('暂无画布，创建一个或从模板导入');
  await type('画布名称', ' 立案 ');
  await click('+ 新建');
  expect(shown()).toContain('画布数量已达上限');
  expect(field('画布名称').value).toBe(' 立案 ');

  stubService();
  await click('+ 新建');
  await click('✓ 验证');
  expect(shown()).toContain('工作流验证通过');
  await click('导出 JSON');
  // The file is named after the trimmed name, though the field was filled with a space on both
  // sides.
  const [name, bytes] = vi.mocked(bridge.saveDownload).mock.lastCall!;
  expect(name).toBe('立案.json');
  expect(JSON.parse(new TextDecoder().decode(bytes))).toMatchObject({ workflow: { name: '立案' } });

  await click('← 返回');
  await click('立案3 个节点');
  expect(shown(), 'the verdict of the visit before').not.toContain('工作流验证通过');
});

test('a canvas is made once, also when the user looks at another tab meanwhile', async () => {
  const answer = deferred();
  const sent = stubService({ [`POST ${ENGINE}/designer/canvas`]: answer.promise });
  const lookAway = await openPanel('designer');
  await type('画布名称', '立案');
  // The answer is still pending here, so the second press after the tab change meets a creation
  // already under way and must not send another.
  await press('+ 新建');
  await lookAway();
  await press('+ 新建');
  answer.resolve({ canvas_id: 'c' });
  await settled();
  expect(sent.filter(({ path }) => path.endsWith('/designer/canvas'))).toHaveLength(1);
  expect(field('画布名称').value).toBe('');
});

test('a template is laid out three to a row, as a preview that can be neither validated nor exported', async () => {
  // Names of 14 to 17 characters straddle the limit of a label: 16 still fit, while 17 are cut to
  // 15 and an ellipsis. The fourth step also starts the second row, at y = 100 + 130.
  const steps = Array.from({ length: 4 }, (_, i) => ({ id: `s${i}`, name: '字'.repeat(14 + i) }));
  stubService({ [`${ENGINE}/templates`]: { templates: [{ id: 't', name: '月结', steps }] } });
  await openPanel('designer');
  await click('月结4 步骤');
  expect(
    all('g[role=button]').map((node) => [node.getAttribute('transform'), node.textContent]),
  ).toEqual([
    ['translate(100,100)', `${'字'.repeat(14)}专家步骤`],
    ['translate(350,100)', `${'字'.repeat(15)}专家步骤`],
    ['translate(600,100)', `${'字'.repeat(16)}专家步骤`],
    ['translate(100,230)', `${'字'.repeat(15)}…专家步骤`],
  ]);
  expect(shown()).toMatch(/月结 \(可视化\).*未保存.*4 节点 · 3 连线/);
  expect(all('button:disabled').map((one) => one.textContent)).toEqual(['✓ 验证', '导出 JSON']);
});

test('edges follow a node that is moved by key; one without both ends is counted but not drawn', async () => {
  stubService({
    [`${ENGINE}/designer/canvases`]: [{ canvas_id: 'c', name: '甲', nodes: 2 }],
    [`${ENGINE}/designer/canvas/c`]: {
      nodes: [
        { node_id: 'a', node_type: 'decision', x: 0, y: 0 },
        { node_id: 'b', node_type: 'constructor', x: 100, y: 200 },
      ],
      edges: [
        { edge_id: '1', source: 'a', target: 'b' },
        { edge_id: '2', source: 'a', target: 'gone' },
      ],
    },
  });
  await openPanel('designer');
  await click('甲2 个节点');
  await act(async () => {
    all('g[role=button]')[0]!.dispatchEvent(
      new KeyboardEvent('keydown', { key: 'ArrowDown', bubbles: true }),
    );
  });
  // One key press moves node a from y 0 to 20. The edge then starts at 0 + 100, 20 + 72 = 92 and
  // ends at 100 + 100, 200; both control points lie halfway, at (92 + 200) / 2 = 146.
  expect(all('[marker-end]').map((edge) => edge.getAttribute('d'))).toEqual([
    'M100,92 C100,146 200,146 200,200',
  ]);
  expect(shown()).toContain('2 节点 · 2 连线');

  await click('← 返回');
  await click('甲2 个节点');
  // The stub still answers y = 0 for this node, so the 20 can only come from the position kept on
  // the page's side.
  expect(all('g[role=button]')[0]!.getAttribute('transform'), 'stays').toBe('translate(0,20)');
});
