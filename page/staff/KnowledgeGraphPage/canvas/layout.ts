import { nodeRadius, type KnowledgeEdge, type KnowledgeNode } from './graph.ts';

// All of them per frame: there is no time step.
const REPULSION = 800;
const SPRING_LENGTH = 80;
const SPRING_STIFFNESS = 0.005;
const CENTRING = 0.01;
const DAMPING = 0.92;
const TOP_SPEED = 4;

export interface Point {
  x: number;
  y: number;
}

/** A node in motion. Its position counts from the centre of the layout. */
export interface Body extends Point {
  node: KnowledgeNode;
  vx: number;
  vy: number;
  /** The ids of the nodes it has an edge to. */
  neighbors: Set<string>;
}

export interface Spring {
  source: Body;
  target: Body;
  type: KnowledgeEdge['type'];
}

export interface Layout {
  bodies: Body[];
  springs: Spring[];
}

/** Agents start on an inner ring, all else further out. Edges with a missing end are left out. */
export function seedLayout(nodes: KnowledgeNode[], edges: KnowledgeEdge[]): Layout {
  const jitter = () => Math.random() * 40 - 20;
  const bodies = nodes.map((node, index): Body => {
    const angle = (index / nodes.length) * 2 * Math.PI;
    const distance = node.type === 'agent' ? 50 : 150 + Math.random() * 100;
    const x = Math.cos(angle) * distance + jitter();
    const y = Math.sin(angle) * distance + jitter();
    return { node, x, y, vx: 0, vy: 0, neighbors: new Set() };
  });
  const byId = new Map(bodies.map((body) => [body.node.id, body]));
  const springs: Spring[] = [];
  for (const edge of edges) {
    const [source, target] = [byId.get(edge.source), byId.get(edge.target)];
    if (!source || !target) continue;
    springs.push({ source, target, type: edge.type });
    source.neighbors.add(edge.target);
    target.neighbors.add(edge.source);
  }
  return { bodies, springs };
}

const repulsion = (distance: number) => -REPULSION / distance ** 2;
const tension = (distance: number) => (distance - SPRING_LENGTH) * SPRING_STIFFNESS;

/** Draws two bodies together; a negative force drives them apart. */
function attract(a: Body, b: Body, force: (distance: number) => number): void {
  const dx = b.x - a.x;
  const dy = b.y - a.y;
  const distance = Math.sqrt(dx * dx + dy * dy) || 1;
  const share = force(distance) / distance;
  a.vx += dx * share;
  a.vy += dy * share;
  b.vx -= dx * share;
  b.vy -= dy * share;
}

export function stepLayout({ bodies, springs }: Layout): void {
  for (let i = 0; i < bodies.length; i += 1) {
    for (let j = i + 1; j < bodies.length; j += 1) attract(bodies[i]!, bodies[j]!, repulsion);
  }
  for (const { source, target } of springs) attract(source, target, tension);
  for (const body of bodies) {
    const vx = (body.vx - body.x * CENTRING) * DAMPING;
    const vy = (body.vy - body.y * CENTRING) * DAMPING;
    const brake = Math.min(1, TOP_SPEED / Math.hypot(vx, vy));
    body.vx = vx * brake;
    body.vy = vy * brake;
    body.x += body.vx;
    body.y += body.vy;
  }
}

/** The node at a point of the layout; of several, the one drawn on top. */
export const nodeAt = ({ bodies }: Layout, point: Point): KnowledgeNode | undefined =>
  bodies.findLast(
    ({ node, x, y }) => (x - point.x) ** 2 + (y - point.y) ** 2 < 1.5 * nodeRadius(node) ** 2,
  )?.node;
