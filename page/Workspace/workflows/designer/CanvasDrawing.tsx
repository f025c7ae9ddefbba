/*
 * Draws the nodes and edges of a canvas as SVG and turns pointer movement into new node positions.
 * A press on a NodeBox selects the node and records where it was gripped; the svg then follows the
 * pointer and reports each new position through `onMove`. The nodes themselves belong to the
 * parent, so a drag becomes visible only when the parent passes the moved node back in. Keyboard
 * moves come from NodeBox and take the same `onMove`.
 */
import { useId, useRef, useState, type PointerEvent } from 'react';
import type { CanvasEdge, CanvasNode } from '../engine/records.ts';
import { boundsOf, edgePath, GRID_CELL, type Point } from './geometry.ts';
import { NodeBox } from './NodeBox.tsx';

interface CanvasDrawingProps {
  nodes: CanvasNode[];
  edges: CanvasEdge[];
  selectedId: string | undefined;
  onSelect: (id: string) => void;
  /**
   * Takes the new position itself, not the distance moved, in the coordinates that the nodes use.
   */
  onMove: (id: string, to: Point) => void;
}

/** Fills the free room, and scrolls where the nodes need more. */
export function CanvasDrawing({ nodes, edges, selectedId, onSelect, onMove }: CanvasDrawingProps) {
  // Prefixes the ids of the grid pattern and the arrow marker. Such ids count for the whole
  // document, so two drawings on one page would otherwise share them.
  const id = useId();
  const plane = useRef<SVGGElement>(null);
  // A ref and not state: grabbing and letting go need no render of their own.
  const drag = useRef<{ id: string; offset: Point }>(undefined);
  // The origin stays put and the drawing keeps its first size at least, or it would slide under the pointer.
  const [first] = useState(() => boundsOf(nodes));
  // Only the right and bottom edges of this are used. If the first bounds ran from 0 to 600 and a
  // node now reaches 800, the width is 800; when it moves back, the width returns to 600 and no
  // less.
  const now = boundsOf(nodes);
  const byId = new Map(nodes.map((node) => [node.node_id, node]));

  // Converts from the screen to the coordinates of the shifted group, so scrolling and the group's
  // translation are already accounted for. It must be measured on the group, not on the svg, whose
  // origin is a different one.
  const pointOf = ({ clientX, clientY }: PointerEvent): Point =>
    new DOMPoint(clientX, clientY).matrixTransform(plane.current?.getScreenCTM()?.inverse());

  const startNodeDrag = (event: PointerEvent, node: CanvasNode) => {
    onSelect(node.node_id);
    // Any button selects, but only the main one starts a drag.
    if (event.button !== 0) return;
    const { x, y } = pointOf(event);
    // Keeps the grip, or the node's corner would jump to the pointer. A node at x 100 gripped at
    // 130 has an offset of 30; with the pointer at 180 it lands at 150.
    drag.current = { id: node.node_id, offset: { x: x - node.x, y: y - node.y } };
  };
  const moveNodeDrag = (event: PointerEvent) => {
    // The svg reports every pointer movement, also while nothing is held.
    if (!drag.current) return;
    const { x, y } = pointOf(event);
    const { offset } = drag.current;
    onMove(drag.current.id, { x: x - offset.x, y: y - offset.y });
  };
  // Also runs when the pointer leaves the svg, because a release out there would go unnoticed and
  // the node would still hang on the pointer when it came back.
  const endNodeDrag = () => {
    drag.current = undefined;
  };

  return (
    <div className="min-w-0 flex-1 overflow-auto">
      <svg
        role="group"
        aria-label="工作流画布"
        width={Math.max(first.right, now.right) - first.left}
        height={Math.max(first.bottom, now.bottom) - first.top}
        className="block min-h-full min-w-full touch-none select-none"
        onPointerMove={moveNodeDrag}
        onPointerUp={endNodeDrag}
        onPointerLeave={endNodeDrag}
      >
        <defs>
          <pattern
            id={`${id}grid`}
            width={GRID_CELL}
            height={GRID_CELL}
            patternUnits="userSpaceOnUse"
          >
            <path
              d={`M${GRID_CELL},0 H0 V${GRID_CELL}`}
              strokeWidth={0.5}
              className="fill-none stroke-edge"
            />
          </pattern>
          <marker
            id={`${id}arrow`}
            markerWidth={10}
            markerHeight={8}
            refX={9}
            refY={4}
            markerUnits="userSpaceOnUse"
            orient="auto"
          >
            <path d="M0,0 L10,4 L0,8 Z" className="fill-faint" />
          </marker>
        </defs>
        <rect width="100%" height="100%" fill={`url(#${id}grid)`} />
        <g ref={plane} transform={`translate(${-first.left},${-first.top})`}>
          {edges.map(({ edge_id, source, target }) => {
            // An edge is left out when either end is not among the nodes. Edges are drawn before
            // the nodes, since SVG paints later elements on top.
            const [from, to] = [byId.get(source), byId.get(target)];
            return (
              from &&
              to && (
                <path
                  key={edge_id}
                  d={edgePath(from, to)}
                  strokeWidth={2}
                  markerEnd={`url(#${id}arrow)`}
                  className="fill-none stroke-faint"
                />
              )
            );
          })}
          {nodes.map((node) => (
            <NodeBox
              key={node.node_id}
              node={node}
              selected={node.node_id === selectedId}
              onSelect={() => onSelect(node.node_id)}
              onGrab={(event) => startNodeDrag(event, node)}
              onMove={(to) => onMove(node.node_id, to)}
            />
          ))}
        </g>
      </svg>
    </div>
  );
}
