import { storedRecord } from '#page/files/stored-record.ts';
import { dictionary, number, record } from '#page/service/requests/schema.ts';
import type { CanvasNode } from '../engine/records.ts';
import type { Point } from './geometry.ts';

/** By canvas and node: the engine has no call that would store where a node was moved to. */
const positions = storedRecord<Record<string, Record<string, Point>>>({
  key: 'kiv-designer-positions',
  name: '画布布局',
  schema: { parse: dictionary(dictionary(record({ x: number, y: number }))) },
  fallback: () => ({}),
});

export function placed(canvas: string, nodes: CanvasNode[]): CanvasNode[] {
  const own = positions.read()[canvas];
  return nodes.map((node) => ({ ...node, ...own?.[node.node_id] }));
}

export function keepPosition(canvas: string, node: string, to: Point): void {
  const all = positions.read();
  positions.write({ ...all, [canvas]: { ...all[canvas], [node]: to } });
}
