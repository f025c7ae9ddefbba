import { Calculator } from 'lucide-react';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { WorkspaceNavStore } from '../nav-store.ts';
import type { TabPanelProps } from '../tabs.ts';
import { CalcToolCard } from './CalcToolCard.tsx';
import { CLINICAL_TOOLS } from './clinical-tools.ts';
import { FileExportToolCard } from './FileExportToolCard.tsx';
import type { Tool } from './tool.ts';

/** The clinical calculators have no form in the solutions; the one that names them gets ours. */
const toolsOf = ({ tools, localScripts = [] }: SolutionDefinition): Tool[] =>
  localScripts.includes('calc_clinical_score') ? [...tools, ...CLINICAL_TOOLS] : tools;

function ToolList({ tools, solutionId }: { tools: Tool[]; solutionId: string }) {
  return (
    <Card flush>
      <div className="@container divide-y divide-line">
        {tools.map((tool) =>
          tool.type === 'file-export' ? (
            <FileExportToolCard key={tool.id} tool={tool} />
          ) : (
            <CalcToolCard key={tool.id} tool={tool} solutionId={solutionId} />
          ),
        )}
      </div>
    </Card>
  );
}

function NoTools() {
  return (
    <EmptyState icon={Calculator} title="这个方案还没有计算工具" text="需要计算时可以直接问专家">
      <Button onClick={() => WorkspaceNavStore.getState().setActiveTab('chat')}>打开对话</Button>
    </EmptyState>
  );
}

/** All tools of the solution, ready to be filled in. */
export function ToolsTab({ solution }: TabPanelProps) {
  const tools = toolsOf(solution);
  if (tools.length === 0) return <NoTools />;

  const groups = Map.groupBy(tools, ({ category }) => category);
  const others = groups.get(undefined) ?? [];
  groups.delete(undefined);
  return (
    <Panel>
      {[...groups].map(([category = '', members]) => (
        <Section key={category} title={category}>
          <ToolList tools={members} solutionId={solution.id} />
        </Section>
      ))}
      {others.length > 0 &&
        (groups.size > 0 ? (
          <Section title="其他">
            <ToolList tools={others} solutionId={solution.id} />
          </Section>
        ) : (
          <ToolList tools={others} solutionId={solution.id} />
        ))}
    </Panel>
  );
}
