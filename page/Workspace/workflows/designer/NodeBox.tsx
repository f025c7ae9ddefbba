/*
 * Draws one node of the canvas as a focusable SVG group with its icon, label, type and two
 * connection dots. It holds no state: selection, grabbing and moving are passed up through
 * callbacks. Dragging starts here but is followed by the surrounding drawing, while arrow keys are
 * handled here and lead straight to a new position. The names of the node types are exported for
 * the property sheet.
 */
import { Brain, Globe, Package, Settings, Shield, type LucideIcon } from 'lucide-react';
import type { KeyboardEvent, PointerEvent } from 'react';
import { cx } from '#page/ui/look/cx.ts';
import { lookUp, shorten } from '#page/ui/format/index.ts';
import { toneText, type Hue } from '#page/ui/look/tone.ts';
import type { CanvasNode } from '../engine/records.ts';
import { CANVAS_NODE_HEIGHT, CANVAS_NODE_WIDTH, GRID_CELL, type Point } from './geometry.ts';

/**
 * Keyed by the engine's node type. The hue colours the whole group, and the parts drawn in the
 * current colour follow it.
 */
const CANVAS_NODE_STYLES: Record<string, { Icon: LucideIcon; hue: Hue }> = {
  expert: { Icon: Brain, hue: 'info' },
  operation: { Icon: Settings, hue: 'violet' },
  cross_agent: { Icon: Globe, hue: 'warn' },
  approval: { Icon: Shield, hue: 'bad' },
};
/**
 * For types without a style of their own, which includes `decision`: that one has a label below
 * but no entry above.
 */
const OTHER_STYLE = { Icon: Package, hue: 'neutral' } as const;

const CANVAS_NODE_TYPE_LABELS: Record<string, string> = {
  expert: '专家步骤',
  operation: '运维步骤',
  cross_agent: '跨智能体',
  decision: '决策节点',
  approval: '审批节点',
};

/**
 * An unknown type is shown as the engine spells it.
 */
export const nodeTypeName = (type: string): string => lookUp(CANVAS_NODE_TYPE_LABELS, type) ?? type;

/**
 * One press moves the node by one cell of the grid. Y grows downwards, so up is negative.
 */
const ARROW_KEYS: Record<string, Point> = {
  ArrowLeft: { x: -GRID_CELL, y: 0 },
  ArrowRight: { x: GRID_CELL, y: 0 },
  ArrowUp: { x: 0, y: -GRID_CELL },
  ArrowDown: { x: 0, y: GRID_CELL },
};

/** Never further out than the origin, or than the node already is: there the drawing ends. */
const stepped = (from: number, by: number) => Math.max(Math.min(0, from), from + by);

/**
 * The box has a fixed height, so a longer label would have to fit into it as well.
 */
const LABEL_LIMIT = 16;

interface NodeBoxProps {
  node: CanvasNode;
  selected: boolean;
  /**
   * Called on focus, so moving through the nodes with the Tab key selects them one after another.
   */
  onSelect: () => void;
  onGrab: (event: PointerEvent) => void;
  /**
   * Used for the arrow keys only; a drag reports its positions from the drawing.
   */
  onMove: (to: Point) => void;
}

export function NodeBox({ node, selected, onSelect, onGrab, onMove }: NodeBoxProps) {
  const { Icon, hue } = lookUp(CANVAS_NODE_STYLES, node.node_type) ?? OTHER_STYLE;
  const moveByKey = (event: KeyboardEvent) => {
    const step = lookUp(ARROW_KEYS, event.key);
    // Other keys keep their usual effect, Tab among them.
    if (!step) return;
    // The arrow keys would otherwise also scroll the area around the drawing.
    event.preventDefault();
    // With a step of 20, going left from 10 stops at 0. A node already at -30 can't go further
    // left, but a step to the right takes it to -10.
    onMove({ x: stepped(node.x, step.x), y: stepped(node.y, step.y) });
  };
  return (
    <g
      role="button"
      tabIndex={0}
      aria-label={node.label}
      aria-pressed={selected}
      transform={`translate(${node.x},${node.y})`}
      className={cx('cursor-grab outline-none active:cursor-grabbing', toneText[hue])}
      onFocus={onSelect}
      onPointerDown={onGrab}
      onKeyDown={moveByKey}
    >
      <rect
        width={CANVAS_NODE_WIDTH}
        height={CANVAS_NODE_HEIGHT}
        rx={12}
        strokeWidth={selected ? 2.5 : 1}
        className={cx(
          // Edges between neighbours in a row run behind them, and must show through.
          'fill-surface/75',
          selected ? 'stroke-current drop-shadow-[0_2px_6px_var(--shadow)]' : 'stroke-edge',
        )}
      />
      {/* Sixteen Chinese characters need two lines, which the drawing's own text doesn't break into. */}
      <foreignObject width={CANVAS_NODE_WIDTH} height={CANVAS_NODE_HEIGHT}>
        <div className="flex h-full flex-col justify-center gap-0.5 px-4">
          <div className="flex items-center gap-1.5">
            <Icon aria-hidden />
            <span className="leading-4.5 wrap-anywhere text-fg">
              {shorten(node.label, LABEL_LIMIT, { kept: LABEL_LIMIT - 1 })}
            </span>
          </div>
          <div className="truncate text-caption text-muted">
            {nodeTypeName(node.node_type)}
            {node.requires_approval && ' · 需审批'}
          </div>
        </div>
      </foreignObject>
      {[0, CANVAS_NODE_HEIGHT].map((y) => (
        <circle
          key={y}
          cx={CANVAS_NODE_WIDTH / 2}
          cy={y}
          r={4}
          className="fill-current opacity-60"
        />
      ))}
    </g>
  );
}
