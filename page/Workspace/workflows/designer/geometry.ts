import type { CanvasNode, DesignerCanvas, WorkflowTemplate } from '../engine/records.ts';

export const CANVAS_NODE_WIDTH = 200;
export const CANVAS_NODE_HEIGHT = 72;
export const GRID_CELL = 20;

export interface Point {
  x: number;
  y: number;
}

/** A template's steps as a chain, three to a row. */
export function layOutTemplate(
  { steps }: WorkflowTemplate,
  agent: string,
): Pick<DesignerCanvas, 'nodes' | 'edges'> {
  return {
    nodes: steps.map(({ id, name }, index) => ({
      node_id: id,
      node_type: 'expert',
      label: name,
      agent,
      expert: '',
      description: '',
      x: 100 + (index % 3) * 250,
      y: 100 + Math.floor(index / 3) * 130,
      sla_minutes: 0,
      requires_approval: false,
    })),
    edges: steps.slice(1).map(({ id }, index) => ({
      edge_id: `e_${index}`,
      source: steps[index]!.id,
      target: id,
      label: '',
      condition: '',
    })),
  };
}

/** From the bottom middle of one node to the top middle of the other. */
export function edgePath(source: Point, target: Point): string {
  const [x1, y1] = [source.x + CANVAS_NODE_WIDTH / 2, source.y + CANVAS_NODE_HEIGHT];
  const [x2, y2] = [target.x + CANVAS_NODE_WIDTH / 2, target.y];
  const middle = (y1 + y2) / 2;
  return `M${x1},${y1} C${x1},${middle} ${x2},${middle} ${x2},${y2}`;
}

/** The room that holds the origin and all nodes, with a margin. */
export function boundsOf(nodes: CanvasNode[]) {
  const margin = 2 * GRID_CELL;
  return {
    left: Math.min(0, ...nodes.map(({ x }) => x - margin)),
    top: Math.min(0, ...nodes.map(({ y }) => y - margin)),
    right: Math.max(0, ...nodes.map(({ x }) => x + CANVAS_NODE_WIDTH + margin)),
    bottom: Math.max(0, ...nodes.map(({ y }) => y + CANVAS_NODE_HEIGHT + margin)),
  };
}
