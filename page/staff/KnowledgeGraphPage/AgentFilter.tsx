/*
 * Renders the filter list and the legend beside the graph. It keeps no state: the chosen agent
 * comes in as a prop, and a click hands the new choice to onChange. The rows are drawn from
 * agentSummaries, so their order is that of the catalogue.
 */
import { Circle, Diamond, Hexagon } from 'lucide-react';
import { ListRow } from '#page/ui/layout/ListRow.tsx';
import { agentSummaries } from './build-graph.ts';
import { NODE_TYPE_COLORS } from './canvas/graph.ts';
import { Dot, NODE_TYPE_LABELS } from './marks.tsx';

/**
 * Kept literal by "as const", so that each type can index NODE_TYPE_COLORS and NODE_TYPE_LABELS.
 * The shapes must agree with those traced in canvas/draw.ts: a rule has four corners, a solution
 * six, the others are circles.
 */
const LEGEND = [
  { type: 'agent', Shape: Circle, size: 'size-3.5' },
  { type: 'knowledge', Shape: Circle, size: 'size-3.5 scale-70' },
  { type: 'rule', Shape: Diamond, size: 'size-3.5' },
  { type: 'solution', Shape: Hexagon, size: 'size-3.5' },
] as const;

interface AgentFilterProps {
  /**
   * Undefined stands for all agents and makes the first row current.
   */
  agent: string | undefined;
  onChange: (agent: string | undefined) => void;
}

/** The left column: whose part of the graph stands out, and how to read it. */
export function AgentFilter({ agent, onChange }: AgentFilterProps) {
  // A click on the current agent's row answers undefined and so lifts the filter, just as the
  // first row does.
  return (
    <aside className="w-52 shrink-0 overflow-y-auto border-r border-line bg-surface p-2">
      <h2 className="p-2 text-caption text-faint">智能体筛选</h2>
      <ul>
        <ListRow current={!agent} onOpen={() => onChange(undefined)}>
          全部智能体
        </ListRow>
        {agentSummaries.map(({ id, name, color, total }) => (
          <ListRow
            key={id}
            current={id === agent}
            onOpen={() => onChange(id === agent ? undefined : id)}
          >
            <span className="flex items-center gap-2">
              <Dot color={color} />
              <span className="flex-1">{name}</span>
              <span className="text-caption text-muted tabular-nums">{total}</span>
            </span>
          </ListRow>
        ))}
      </ul>
      <div className="mt-2 space-y-2 border-t border-line p-2 text-caption">
        <h2 className="text-faint">图例</h2>
        <ul className="grid grid-cols-2 gap-1 text-muted">
          {LEGEND.map(({ type, Shape, size }) => (
            <li key={type} className="flex items-center gap-1.5">
              <Shape aria-hidden className={size} fill={NODE_TYPE_COLORS[type]} stroke="none" />
              {NODE_TYPE_LABELS[type]}
            </li>
          ))}
        </ul>
        <ul className="text-faint">
          <li>滚轮缩放 · 拖拽平移</li>
          <li>点击节点查看详情</li>
          <li>节点越大 = 引用越多</li>
        </ul>
      </div>
    </aside>
  );
}
