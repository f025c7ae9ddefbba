/*
 * Offers the drawing of workflows through account records: list, create, read, validate and
 * export. What is created is a starting sketch of reading, drafting and a person's check, which
 * the other handlers then find by its id. Saving and finding are left to the record store, so the
 * handlers hold no state.
 */
import { accountRecords, newId } from '#local-service/core/records.ts';
import { routes, textOf, type ApiRequest } from '#local-service/http/routes.ts';

interface Canvas {
  canvas_id: string;
  name: string;
  nodes: object[];
  edges: object[];
}

/**
 * The key names the field by which a record is found, so each canvas needs its canvas_id before it
 * is added.
 */
const canvases = accountRecords<Canvas>('canvases', { key: 'canvas_id', missing: '画布不存在' });

/**
 * Serves as the handler for reading and as the lookup for validating and exporting, so all three
 * treat an unknown id alike.
 */
const canvasOf = (request: ApiRequest<'id'>) => canvases(request).get(request.path.id);

const edge = (source: string, target: string) => ({
  edge_id: `${source}-${target}`,
  source,
  target,
  label: '',
  condition: '',
});

/** Workflows that are being drawn. */
export const canvasRoutes = routes({
  'GET /api/{kind}/workflow-os/designer/canvases': (request) =>
    canvases(request).all.map(({ canvas_id, name, nodes }) => ({
      canvas_id,
      name,
      nodes: nodes.length,
    })),
  'POST /api/{kind}/workflow-os/designer/canvas': (request) => {
    // Nodes stand in a column: x stays 160 while y goes 60, 200, 340. With requires_approval the
    // type becomes approval instead of expert.
    const node = (node_id: string, label: string, y: number, requires_approval = false) => ({
      node_id,
      node_type: requires_approval ? 'approval' : 'expert',
      label,
      agent: request.path.kind,
      expert: '',
      description: '',
      x: 160,
      y,
      sla_minutes: 30,
      requires_approval,
    });
    // The edges name nodes by node_id, so renaming a node means changing its edges too.
    const canvas: Canvas = {
      canvas_id: newId('canvas'),
      name: textOf(request.body.name) || '未命名画布',
      nodes: [
        node('read', '读取材料', 60),
        node('draft', '起草', 200),
        node('check', '人工确认', 340, true),
      ],
      edges: [edge('read', 'draft'), edge('draft', 'check')],
    };
    // What add returns is the answer to the client.
    return canvases(request).add(canvas);
  },
  'GET /api/{kind}/workflow-os/designer/canvas/{id}': canvasOf,
  'GET /api/{kind}/workflow-os/designer/canvas/{id}/validate': (request) => {
    const { nodes } = canvasOf(request);
    return {
      valid: nodes.length > 0,
      errors: [],
      warnings: ['「起草」没有指定专家，将由系统选择'],
    };
  },
  'POST /api/{kind}/workflow-os/designer/canvas/{id}/export': (request) => ({
    format: 'kiv-workflow',
    version: 1,
    workflow: canvasOf(request),
  }),
});
