interface FieldNode {
  x: number;
  y: number;
  radius: number;
  /** Where the node stands in its pulse, in radians. */
  phase: number;
  speed: number;
}

interface FieldParticle {
  fromIdx: number;
  toIdx: number;
  /** How far it has come on its path: 0 to 1. */
  t: number;
  speed: number;
  size: number;
  opacity: number;
}

interface FieldSpark {
  x: number;
  y: number;
  /** From 1 down to 0. */
  life: number;
  size: number;
}

export interface Field {
  width: number;
  height: number;
  nodes: FieldNode[];
  particles: FieldParticle[];
  sparks: FieldSpark[];
}

interface Point {
  x: number;
  y: number;
}

const between = (low: number, high: number): number => low + Math.random() * (high - low);
const times = <One>(count: number, make: () => One): One[] => Array.from({ length: count }, make);

/** Any node but the one it starts from, where there is another. */
function nextNode(from: number, count: number): number {
  const next = Math.floor(Math.random() * count);
  return next === from ? (next + 1) % count : next;
}

const newPace = () => ({ speed: between(0.002, 0.006), opacity: between(0.15, 0.5) });

export function seedField(
  width: number,
  height: number,
  nodeCount: number,
  particleDensity: number,
): Field {
  const nodes = times(nodeCount, () => ({
    x: between(0.15, 0.85) * width,
    y: between(0.15, 0.85) * height,
    radius: between(2, 4),
    phase: between(0, 2 * Math.PI),
    speed: between(0.3, 0.8),
  }));
  const particles = times(particleDensity, () => {
    const fromIdx = Math.floor(Math.random() * nodeCount);
    const toIdx = nextNode(fromIdx, nodeCount);
    return { fromIdx, toIdx, t: Math.random(), size: between(0.8, 2), ...newPace() };
  });
  return { width, height, nodes, particles, sparks: [] };
}

function arrive(field: Field, particle: FieldParticle): void {
  const { nodes, sparks } = field;
  const at = nodes[particle.toIdx];
  if (at && Math.random() < 0.3) {
    const [x, y] = [at.x + between(-8, 8), at.y + between(-8, 8)];
    sparks.push({ x, y, life: 1, size: between(1.5, 3) });
  }
  const fromIdx = particle.toIdx;
  Object.assign(particle, { t: 0, fromIdx, toIdx: nextNode(fromIdx, nodes.length) }, newPace());
}

/** Moves everything on by one picture. */
export function stepField(field: Field): void {
  for (const node of field.nodes) node.phase += node.speed * 0.016;
  for (const particle of field.particles) {
    particle.t += particle.speed;
    if (particle.t > 1) arrive(field, particle);
  }
  for (const spark of field.sparks) spark.life -= 0.02;
  field.sparks = field.sparks.filter(({ life }) => life > 0);
}

/** Paths bend a little to one side: this is what they bend towards. */
export const bendOf = (a: Point, b: Point): Point => ({
  x: (a.x + b.x) / 2 + (a.y - b.y) * 0.15,
  y: (a.y + b.y) / 2 + (b.x - a.x) * 0.15,
});

export function pointOnPath(a: Point, b: Point, t: number): Point {
  const bend = bendOf(a, b);
  const [start, middle, end] = [(1 - t) ** 2, 2 * (1 - t) * t, t ** 2];
  return {
    x: start * a.x + middle * bend.x + end * b.x,
    y: start * a.y + middle * bend.y + end * b.y,
  };
}
