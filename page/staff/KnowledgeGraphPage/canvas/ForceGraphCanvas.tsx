/*
 * Joins the canvas element to the layout, the drawing and the pointer handling. All of them share
 * one mutable scene held in a ref, so frames and pointer moves need no React render. Each effect
 * hands its own input to that scene.
 */
import { useEffect, useRef } from 'react';
import { animateWhileSeen, fillParent } from '#page/ui/canvas/surface.ts';
import { drawScene } from './draw.ts';
import type { KnowledgeEdge, KnowledgeNode } from './graph.ts';
import { seedLayout, stepLayout } from './layout.ts';
import { emptyScene, followPointer, type NodeListeners } from './view.ts';

interface ForceGraphCanvasProps extends NodeListeners {
  nodes: KnowledgeNode[];
  edges: KnowledgeEdge[];
  /** The nodes of all other agents are dimmed. */
  highlightAgent: string | undefined;
}

/** A graph that lays itself out. It fills its parent, and starts afresh when that changes its size. */
export function ForceGraphCanvas(props: ForceGraphCanvasProps) {
  const { nodes, edges, highlightAgent, onNodeClick, onNodeHover } = props;
  const canvas = useRef<HTMLCanvasElement>(null);
  const scene = useRef(emptyScene());

  // Kept apart from the layout effect, so that a new filter only changes the colours and the nodes
  // stay where they are.
  useEffect(() => {
    scene.current.highlightAgent = highlightAgent;
  }, [highlightAgent]);

  useEffect(
    () => followPointer(canvas.current!, scene.current, { onNodeClick, onNodeHover }),
    [onNodeClick, onNodeHover],
  );

  // A resize replaces the size and the layout but keeps pan, zoom and marks. Each frame then moves
  // the layout by one step before drawing it.
  useEffect(() => {
    const surface = canvas.current!;
    const pen = surface.getContext('2d');
    if (!pen) return undefined;
    const leaveParent = fillParent(surface, (width, height) =>
      Object.assign(scene.current, { width, height, layout: seedLayout(nodes, edges) }),
    );
    const stop = animateWhileSeen(surface, () => {
      stepLayout(scene.current.layout);
      drawScene(pen, scene.current);
    });
    return () => {
      stop();
      leaveParent();
    };
  }, [nodes, edges]);

  return (
    <canvas
      ref={canvas}
      role="img"
      aria-label="智能体与其知识文件、计算规则、解决方案的关系图"
      className="absolute inset-0 cursor-grab touch-none"
    />
  );
}
