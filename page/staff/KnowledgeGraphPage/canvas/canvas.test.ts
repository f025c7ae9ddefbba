/*
 * Tests the layout step, the pointer handling and the drawing rules on small hand-placed scenes.
 * Each scene goes through the real seedLayout, then gets fixed positions.
 */
import { expect, test, vi } from 'vitest';
import { drawScene } from './draw.ts';
import type { KnowledgeEdge, KnowledgeNode } from './graph.ts';
import { seedLayout, stepLayout } from './layout.ts';
import { emptyScene, followPointer, type Scene } from './view.ts';

const node = (id: string, type: KnowledgeNode['type'], agentId = 'legal'): KnowledgeNode => ({
  id,
  label: id,
  type,
  agentId,
  refCount: 0,
});

/** Nodes on the horizontal through the middle of a canvas of 800 × 600. */
function sceneOf(places: [KnowledgeNode, number][], edges: KnowledgeEdge[] = []): Scene {
  const layout = seedLayout(
    places.map(([one]) => one),
    edges,
  );
  // Overwrites the random starting places. The bodies are changed in place because the springs
  // point to the same objects.
  layout.bodies.forEach((body, at) => Object.assign(body, { x: places[at]![1], y: 0 }));
  return { ...emptyScene(), width: 800, height: 600, layout };
}

test('a step adds repulsion, springs and the pull to the centre, within the top speed', () => {
  const { layout } = sceneOf(
    [
      [node('a', 'agent'), 0],
      [node('b', 'rule'), 100],
    ],
    [
      { source: 'a', target: 'b', type: 'owns' },
      { source: 'a', target: 'missing', type: 'owns' },
    ],
  );
  stepLayout(layout);
  // At distance 100 the repulsion is 800 / 100² = 0.08 and the spring pulls with (100 - 80) ×
  // 0.005 = 0.1. The centre pulls b with 100 × 0.01 = 1 and a not at all. The sum is damped by
  // 0.92. The edge to 'missing' has no part in it.
  expect(layout.bodies[0]!.x).toBeCloseTo((-0.08 + 0.1) * 0.92);
  expect(layout.bodies[1]!.x).toBeCloseTo(100 + (0.08 - 0.1 - 1) * 0.92);

  // Bodies in the same place do not push each other, as their offset is zero. The pull of 10 ×
  // 0.92 = 9.2 is cut to the top speed of 4, hence 996.
  const far = sceneOf([
    [node('a', 'rule'), 1000],
    [node('b', 'rule'), 1000],
  ]).layout;
  stepLayout(far);
  expect(far.bodies.map(({ x, y }) => [x, y])).toEqual([
    [996, 0],
    [996, 0],
  ]);
});

test('the pointer finds the topmost node after zooming and panning', () => {
  const scene = sceneOf([
    [node('under', 'agent'), 100],
    [node('over', 'rule'), 100],
  ]);
  const canvas = document.createElement('canvas');
  const [onNodeClick, onNodeHover] = [vi.fn(), vi.fn()];
  followPointer(canvas, scene, { onNodeClick, onNodeHover });
  const point = (name: string, clientX: number) =>
    canvas.dispatchEvent(new MouseEvent(name, { clientX, clientY: 300 }));
  function turn(deltaY: number, notches: number): number {
    for (let notch = 0; notch < notches; notch += 1)
      canvas.dispatchEvent(new WheelEvent('wheel', { deltaY }));
    return scene.zoom;
  }

  // Both ends of the zoom range are reached. A deltaY of 0 counts as zooming in.
  expect([turn(1, 20), turn(0, 40)]).toEqual([0.3, 5]);
  // Dragging 400 pixels left at zoom 5 moves the pan to 80. While the drag lasts, no hover is
  // reported.
  point('pointerdown', 700);
  point('pointermove', 300);
  point('pointerup', 300);
  expect(onNodeHover).not.toHaveBeenCalled();
  // Here x is (500 - 400) / 5 + 80 = 100, the centre of both nodes, and the later one wins.
  // Pointing at 600 gives 120, which is beyond the rule's reach but within the larger agent's.
  // Clicking at 700 gives 140 and hits nothing.
  point('click', 500);
  point('pointermove', 600);
  expect([scene.clicked, scene.hovered]).toEqual(['over', 'under']);
  point('click', 700);
  expect(onNodeClick).toHaveBeenLastCalledWith(undefined);
});

test.each([
  { view: { zoom: 1.2 }, alphas: [0.7, 0.7, 0.7], labels: ['法律'] },
  {
    view: { zoom: 1.3, highlightAgent: 'legal' },
    alphas: [0.7, 0.7, 0.08],
    labels: ['法律', '合同'],
  },
  {
    view: { highlightAgent: 'hr', hovered: '合同' },
    alphas: [0.9, 1, 0.7],
    labels: ['法律', '合同'],
  },
])('what stands out at $view', ({ view, alphas, labels }) => {
  const scene = sceneOf(
    [
      [node('法律', 'agent'), 0],
      [node('合同', 'knowledge'), 80],
      [node('招聘', 'knowledge', 'hr'), 160],
    ],
    [{ source: '法律', target: '合同', type: 'owns' }],
  );
  const drawn = { alphas: [] as number[], labels: [] as string[] };
  const recorder = {
    fillStyle: '',
    // Takes the fourth part of the rgba string; parseFloat stops at the closing bracket.
    fill: (): number => drawn.alphas.push(Number.parseFloat(recorder.fillStyle.split(',')[3]!)),
    fillText: (label: string) => drawn.labels.push(label),
  };
  // Any pen method the recorder lacks becomes a mock, while fillStyle is written through to the
  // recorder, where fill reads it.
  const pen = new Proxy(recorder, {
    get: (own, name): unknown => Reflect.get(own, name) ?? vi.fn(),
  });
  drawScene(pen as unknown as CanvasRenderingContext2D, { ...scene, ...view });
  expect(drawn).toEqual({ alphas, labels });
});
