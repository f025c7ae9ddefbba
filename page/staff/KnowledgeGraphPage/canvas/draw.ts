/*
 * Paints one frame of a scene without changing it. Edges go first, nodes over them and labels
 * last, all in layout coordinates under a transform for pan and zoom. Marks, meaning the hovered
 * and the clicked node, and the highlighted agent decide together how strongly each thing shows.
 */
import { nodeColor, nodeRadius, type KnowledgeNode } from './graph.ts';
import type { Body, Spring } from './layout.ts';
import type { Scene } from './view.ts';

/** Above it every node that is not dimmed has its label. */
const LABEL_ZOOM = 1.2;

/** The angles of the corners, in degrees; the other nodes are circles. */
const CORNERS: Partial<Record<KnowledgeNode['type'], number[]>> = {
  rule: [-90, 0, 90, 180],
  solution: [-30, 30, 90, 150, 210, 270],
};

type Pen = CanvasRenderingContext2D;

/**
 * Takes the form #rrggbb only, since the channels are cut out at fixed places: '#3b82f6' with 0.7
 * gives rgba(59,130,246,0.7).
 */
function hexToRgba(hex: string, alpha: number): string {
  const [red, green, blue] = [1, 3, 5].map((at) => Number.parseInt(hex.slice(at, at + 2), 16));
  return `rgba(${red},${green},${blue},${alpha})`;
}

const isMarked = ({ hovered, clicked }: Scene, { node }: Body) =>
  node.id === hovered || node.id === clicked;

/**
 * With no agent highlighted nothing is dimmed.
 */
const isDimmed = ({ highlightAgent }: Scene, { node }: Body) =>
  highlightAgent !== undefined && node.agentId !== highlightAgent;

function stroke(pen: Pen, color: string, width: number): void {
  pen.strokeStyle = color;
  pen.lineWidth = width;
  pen.stroke();
}

function drawEdge(pen: Pen, scene: Scene, { source, target, type }: Spring): void {
  const touching = isMarked(scene, source) || isMarked(scene, target);
  let color = type === 'references' ? 'rgba(245,158,11,0.4)' : 'rgba(160,160,160,0.35)';
  if (touching) color = 'rgba(129,140,248,0.9)';
  // Comes last and so overrides the colour for a touched edge. One end outside the dimmed part is
  // enough to keep the edge visible.
  if (isDimmed(scene, source) && isDimmed(scene, target)) color = 'rgba(160,160,160,0.06)';
  pen.beginPath();
  pen.moveTo(source.x, source.y);
  pen.lineTo(target.x, target.y);
  stroke(pen, color, touching ? 1.5 : 0.75);
}

function trace(pen: Pen, { x, y }: Body, radius: number, corners?: number[]): void {
  pen.beginPath();
  if (!corners) pen.arc(x, y, radius, 0, 2 * Math.PI);
  // The first lineTo of an empty path only sets its start, so no moveTo is needed. As y grows
  // downwards, -90 degrees is the top.
  for (const degrees of corners ?? []) {
    const angle = (degrees * Math.PI) / 180;
    pen.lineTo(x + Math.cos(angle) * radius, y + Math.sin(angle) * radius);
  }
  pen.closePath();
}

/**
 * The order is the rule: a marked node is solid and its neighbours nearly so, even when their
 * agent is dimmed.
 */
function fillAlpha(scene: Scene, body: Body): number {
  if (isMarked(scene, body)) return 1;
  if ([scene.hovered, scene.clicked].some((id) => id && body.neighbors.has(id))) return 0.9;
  return isDimmed(scene, body) ? 0.08 : 0.7;
}

function drawNode(pen: Pen, scene: Scene, body: Body): void {
  const { node } = body;
  const [color, radius] = [nodeColor(node), nodeRadius(node)];
  const [marked, dimmed] = [isMarked(scene, body), isDimmed(scene, body)];

  // The faint ring is a circle for every shape. It has to be stroked before the next trace, which
  // begins a new path.
  if (!dimmed && (node.type === 'agent' || node.id === scene.clicked)) {
    trace(pen, body, radius + 3);
    stroke(pen, hexToRgba(color, 0.25), 2);
  }
  trace(pen, body, radius, CORNERS[node.type]);
  pen.fillStyle = hexToRgba(color, fillAlpha(scene, body));
  pen.fill();
  if (marked) stroke(pen, color, 2);
}

function drawLabel(pen: Pen, scene: Scene, body: Body): void {
  const { node } = body;
  const [isAgent, dimmed] = [node.type === 'agent', isDimmed(scene, body)];
  // Agents and marked nodes keep their label at any zoom, fainter when dimmed.
  if (isAgent || isMarked(scene, body) || (scene.zoom > LABEL_ZOOM && !dimmed)) {
    pen.fillStyle = dimmed ? 'rgba(160,160,160,0.2)' : 'rgba(240,240,240,0.85)';
    pen.font = `${isAgent ? 'bold 11px' : '9px'} system-ui, sans-serif`;
    pen.fillText(node.label, body.x, body.y + nodeRadius(node) + 3);
  }
}

/**
 * A layout point lands at (point - pan) × zoom + half the canvas size. followPointer in view.ts
 * undoes the same sum to find the node under the pointer, so the two must change together.
 */
export function drawScene(pen: Pen, scene: Scene): void {
  const { width, height, zoom, pan, layout } = scene;
  pen.clearRect(0, 0, width, height);
  // Without save and restore the transforms would pile up from frame to frame.
  pen.save();
  pen.translate(width / 2, height / 2);
  pen.scale(zoom, zoom);
  pen.translate(-pan.x, -pan.y);
  pen.textAlign = 'center';
  pen.textBaseline = 'top';
  for (const spring of layout.springs) drawEdge(pen, scene, spring);
  for (const body of layout.bodies) drawNode(pen, scene, body);
  // Last, so that no node covers another's name.
  for (const body of layout.bodies) drawLabel(pen, scene, body);
  pen.restore();
}
