import { clamp } from '#page/ui/format/index.ts';
import { nodeAt, type Layout, type Point } from './layout.ts';
import type { KnowledgeNode } from './graph.ts';

const ZOOM_RANGE = { min: 0.3, max: 5 };

/** All that a frame shows. It is changed in place: frames and pointer moves render nothing anew. */
export interface Scene {
  layout: Layout;
  width: number;
  height: number;
  /** The point of the layout that is in the middle of the canvas. */
  pan: Point;
  zoom: number;
  hovered?: string | undefined;
  clicked?: string | undefined;
  highlightAgent?: string | undefined;
}

export const emptyScene = (): Scene => ({
  layout: { bodies: [], springs: [] },
  width: 0,
  height: 0,
  pan: { x: 0, y: 0 },
  zoom: 1,
});

export interface NodeListeners {
  onNodeClick: (node: KnowledgeNode | undefined) => void;
  onNodeHover: (node: KnowledgeNode | undefined) => void;
}

/** Wheel zooms about the middle, dragging pans, pointing and clicking mark a node. Answers how to stop. */
export function followPointer(
  canvas: HTMLElement,
  scene: Scene,
  listeners: NodeListeners,
): () => void {
  const ended = new AbortController();
  const on = <Name extends keyof HTMLElementEventMap>(
    name: Name,
    listener: (event: HTMLElementEventMap[Name]) => void,
  ) => canvas.addEventListener(name, listener, { signal: ended.signal, passive: false });
  let dragged: Point | undefined;

  function nodeUnder({ clientX, clientY }: MouseEvent): KnowledgeNode | undefined {
    const { left, top } = canvas.getBoundingClientRect();
    return nodeAt(scene.layout, {
      x: (clientX - left - scene.width / 2) / scene.zoom + scene.pan.x,
      y: (clientY - top - scene.height / 2) / scene.zoom + scene.pan.y,
    });
  }
  function hover(node: KnowledgeNode | undefined): void {
    scene.hovered = node?.id;
    canvas.style.cursor = node ? 'pointer' : 'grab';
    listeners.onNodeHover(node);
  }

  on('wheel', (event) => {
    // A pinch would zoom the whole window as well.
    event.preventDefault();
    const zoom = scene.zoom * (event.deltaY > 0 ? 0.9 : 1.1);
    scene.zoom = clamp(zoom, ZOOM_RANGE.min, ZOOM_RANGE.max);
  });
  on('pointerdown', ({ clientX: x, clientY: y }) => (dragged = { x, y }));
  on('pointermove', (event) => {
    if (!dragged) {
      hover(nodeUnder(event));
      return;
    }
    scene.pan.x -= (event.clientX - dragged.x) / scene.zoom;
    scene.pan.y -= (event.clientY - dragged.y) / scene.zoom;
    dragged = { x: event.clientX, y: event.clientY };
  });
  on('pointerup', () => (dragged = undefined));
  on('pointerleave', () => {
    dragged = undefined;
    hover(undefined);
  });
  on('click', (event) => {
    const node = nodeUnder(event);
    scene.clicked = node?.id;
    listeners.onNodeClick(node);
  });
  return () => ended.abort();
}
