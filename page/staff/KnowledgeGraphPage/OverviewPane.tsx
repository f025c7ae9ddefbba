/*
 * Lists the agents with the size of their knowledge, as a panel at the bottom of the canvas area.
 * The figures come from agentSummaries; the choice of agent is the parent's.
 */
import { ListRow } from '#page/ui/layout/ListRow.tsx';
import { agentSummaries } from './build-graph.ts';

interface OverviewPaneProps {
  agent: string | undefined;
  onPick: (agent: string) => void;
}

export function OverviewPane({ agent, onPick }: OverviewPaneProps) {
  // Picking the current agent again leaves it chosen, unlike in AgentFilter. The large figure
  // includes solutions, which the small line leaves out: finance shows 124 above 103 and 19.
  return (
    <section
      aria-label="知识库概览"
      className="pointer-events-auto mt-auto rounded-panel border border-line bg-raised p-2 shadow-float"
    >
      <h2 className="p-2 font-strong">知识库概览</h2>
      <ul className="grid grid-cols-4">
        {agentSummaries.map(({ id, name, color, total, mdCount, ruleCount }) => (
          <ListRow key={id} current={id === agent} onOpen={() => onPick(id)}>
            <span className="flex items-baseline gap-2">
              <span className="text-figure font-strong tabular-nums" style={{ color }}>
                {total}
              </span>
              {name}
            </span>
            <span className="block text-caption text-muted">
              {mdCount} MD · {ruleCount} 规则
            </span>
          </ListRow>
        ))}
      </ul>
    </section>
  );
}
