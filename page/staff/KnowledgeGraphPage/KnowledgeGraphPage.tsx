/*
 * Lays out the knowledge graph page and holds the state its parts share. The canvas reports clicks
 * and hovers upwards as nodes; the page answers with the detail pane or a tooltip. The agent
 * filter can be set from the left column and from the overview pane, and flows down to both and to
 * the canvas.
 */
import { ChartColumn } from 'lucide-react';
import { useState } from 'react';
import { useNavigate } from 'react-router';
import { Button } from '#page/ui/actions/Button.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { AgentFilter } from './AgentFilter.tsx';
import { agentSummaries, buildKnowledgeGraph } from './build-graph.ts';
import { ForceGraphCanvas } from './canvas/ForceGraphCanvas.tsx';
import type { KnowledgeNode } from './canvas/graph.ts';
import { NODE_TYPE_LABELS } from './marks.tsx';
import { NodeDetailPane } from './NodeDetailPane.tsx';
import { OverviewPane } from './OverviewPane.tsx';

/** For staff: the knowledge behind every kind of agent, from the built-in catalogue. */
export function KnowledgeGraphPage() {
  const navigate = useNavigate();
  // The function itself is passed, so React calls it for the first render only. The canvas seeds
  // its layout again whenever nodes or edges change identity, so a graph built on each render
  // would keep throwing the nodes back to their starting places.
  const [graph] = useState(buildKnowledgeGraph);
  const [agent, setAgent] = useState<string>();
  // A click on empty canvas sets this to undefined, which closes the detail pane. The state
  // setters keep their identity between renders, so passing them straight to the canvas does not
  // make it attach its pointer listeners anew.
  const [selected, setSelected] = useState<KnowledgeNode>();
  // Its tooltip shows only while no node is selected.
  const [hovered, setHovered] = useState<KnowledgeNode>();
  const [overview, setOverview] = useState(false);

  // The layer over the canvas lets the pointer through, so dragging and zooming work beneath it;
  // each pane in it has to take pointer events back for itself.
  return (
    <main id="main-content" className="flex h-dvh flex-col">
      <header className="flex h-12 shrink-0 items-center gap-2 border-b border-line px-2">
        <Button look="quiet" size="small" onClick={() => void navigate(-1)}>
          ← 返回
        </Button>
        <h1 className="text-title font-strong">知识图谱</h1>
        <Badge>开发者工具</Badge>
        <p className="ml-auto text-caption text-muted tabular-nums">
          {graph.nodes.length} 节点 · {graph.edges.length} 连接 · {agentSummaries.length} 个 Agent
        </p>
        <IconButton
          icon={ChartColumn}
          label="统计面板"
          aria-pressed={overview}
          onClick={() => setOverview(!overview)}
        />
      </header>
      <div className="flex min-h-0 flex-1">
        <AgentFilter agent={agent} onChange={setAgent} />
        <div className="relative min-w-0 flex-1 overflow-hidden">
          <ForceGraphCanvas
            {...graph}
            highlightAgent={agent}
            onNodeClick={setSelected}
            onNodeHover={setHovered}
          />
          {/* The panes lie over the canvas: made narrower, it would scatter the node that was just clicked. */}
          <div className="pointer-events-none absolute inset-0 flex">
            <div className="flex min-w-0 flex-1 flex-col p-4">
              {hovered && !selected && (
                <div
                  role="tooltip"
                  className="self-start rounded-control border border-line bg-raised px-3 py-2 shadow-float"
                >
                  <p className="font-strong">{hovered.label}</p>
                  <p className="text-caption text-muted">
                    {NODE_TYPE_LABELS[hovered.type]} · {hovered.agentId} · 引用 {hovered.refCount}
                  </p>
                </div>
              )}
              {overview && <OverviewPane agent={agent} onPick={setAgent} />}
            </div>
            {selected && <NodeDetailPane graph={graph} node={selected} onSelect={setSelected} />}
          </div>
        </div>
      </div>
    </main>
  );
}
