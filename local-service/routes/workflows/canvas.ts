/*
 * Stores workflow drawings per account and serves them to a designer: list, create, read, validate
 * and export. A new drawing always starts with the same three nodes joined in a line. Reading,
 * validating and exporting go through one lookup that answers 404.
 */
import { randomUUID } from 'node:crypto';
import { Refusal, routes, textOf, type Ask } from '../../http/routes.ts';

interface Canvas {
  canvas_id: string;
  name: string;
  nodes: object[];
  edges: object[];
}

/**
 * The shelf is keyed by account and not by kind, so an account finds the same canvases under each
 * kind.
 */
const canvases = ({ service, account }: Ask<'kind'>) =>
  service.shelf.of<Canvas>(`canvases:${account!.id}`);

/**
 * Another account's canvas is not on this shelf and therefore gives the same 404 as an unknown id.
 */
function canvasOf(ask: Ask<'kind' | 'id'>): Canvas {
  const canvas = canvases(ask)[ask.path.id];
  if (!canvas) throw new Refusal(404, '画布不存在');
  return canvas;
}

/**
 * The id is made of both ends, as in read-draft, so it is unique only while two nodes are joined
 * once in the same direction.
 */
const edge = (source: string, target: string) => ({
  edge_id: `${source}-${target}`,
  source,
  target,
  label: '',
  condition: '',
});

/** Workflows that are being drawn. */
export const workflowCanvasRoutes = routes({
  'GET /api/{kind}/workflow-os/designer/canvases': (ask) =>
    Object.values(canvases(ask)).map(({ canvas_id, name, nodes }) => ({
      canvas_id,
      name,
      nodes: nodes.length,
    })),
  'POST /api/{kind}/workflow-os/designer/canvas': (ask) => {
    // Nodes stand in a row: y stays 120 while x goes 80, 320, 560. An approval node differs from
    // an agent node by the last argument alone.
    const node = (node_id: string, label: string, x: number, requires_approval = false) => ({
      node_id,
      node_type: requires_approval ? 'approval' : 'agent',
      label,
      agent: ask.path.kind,
      expert: '',
      description: '',
      x,
      y: 120,
      sla_minutes: 30,
      requires_approval,
    });
    const canvas: Canvas = {
      canvas_id: `canvas_${randomUUID().slice(0, 8)}`,
      name: textOf(ask.body.name) || '未命名画布',
      nodes: [
        node('read', '读取材料', 80),
        node('draft', '起草', 320),
        node('check', '人工确认', 560, true),
      ],
      edges: [edge('read', 'draft'), edge('draft', 'check')],
    };
    // The key must equal canvas_id, because canvasOf looks up the id from the path.
    canvases(ask)[canvas.canvas_id] = canvas;
    return canvas;
  },
  'GET /api/{kind}/workflow-os/designer/canvas/{id}': canvasOf,
  'GET /api/{kind}/workflow-os/designer/canvas/{id}/validate': (ask) => {
    // Valid means that there is at least one node; a new canvas has three.
    const { nodes } = canvasOf(ask);
    return {
      valid: nodes.length > 0,
      errors: [],
      warnings: ['「起草」没有指定专家，将由系统选择'],
    };
  },
  'POST /api/{kind}/workflow-os/designer/canvas/{id}/export': (ask) => ({
    format: 'kiv-workflow',
    version: 1,
    workflow: canvasOf(ask),
  }),
});
