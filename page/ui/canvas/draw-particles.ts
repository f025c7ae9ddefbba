import { bendOf, pointOnPath, type Field } from './particles.ts';

const FULL_CIRCLE = 2 * Math.PI;

function disc(pen: CanvasRenderingContext2D, x: number, y: number, radius: number): void {
  pen.beginPath();
  pen.arc(x, y, radius, 0, FULL_CIRCLE);
  pen.fill();
}

function drawLinks(pen: CanvasRenderingContext2D, { nodes, width, height }: Field): void {
  const reach = Math.max(width, height) / 2;
  pen.lineWidth = 0.5;
  for (const [index, a] of nodes.entries()) {
    for (const b of nodes.slice(index + 1)) {
      const distance = Math.hypot(a.x - b.x, a.y - b.y);
      if (distance > reach) continue;
      const bend = bendOf(a, b);
      pen.globalAlpha = (1 - distance / reach) * 0.06;
      pen.beginPath();
      pen.moveTo(a.x, a.y);
      pen.quadraticCurveTo(bend.x, bend.y, b.x, b.y);
      pen.stroke();
    }
  }
}

function drawNodes(pen: CanvasRenderingContext2D, { nodes }: Field, colour: string): void {
  for (const { x, y, radius, phase } of nodes) {
    const r = radius * (1 + Math.sin(phase) * 0.3);
    const glow = pen.createRadialGradient(x, y, 0, x, y, 4 * r);
    glow.addColorStop(0, `rgb(${colour} / 12%)`);
    glow.addColorStop(1, `rgb(${colour} / 0%)`);
    pen.globalAlpha = 1;
    pen.fillStyle = glow;
    disc(pen, x, y, 4 * r);
    pen.fillStyle = `rgb(${colour})`;
    pen.globalAlpha = 0.25;
    disc(pen, x, y, r);
  }
}

/** `colour`: red, green and blue with blanks between. */
export function drawField(pen: CanvasRenderingContext2D, field: Field, colour: string): void {
  pen.clearRect(0, 0, field.width, field.height);
  pen.strokeStyle = `rgb(${colour})`;
  drawLinks(pen, field);
  drawNodes(pen, field, colour);
  pen.fillStyle = `rgb(${colour})`;
  for (const { fromIdx, toIdx, t, size, opacity } of field.particles) {
    const from = field.nodes[fromIdx];
    const to = field.nodes[toIdx];
    if (!from || !to) continue;
    const { x, y } = pointOnPath(from, to, t);
    pen.globalAlpha = Math.sin(t * Math.PI) * opacity;
    disc(pen, x, y, size);
  }
  for (const { x, y, life, size } of field.sparks) {
    pen.globalAlpha = life * 0.6;
    disc(pen, x, y, size * life);
  }
}
