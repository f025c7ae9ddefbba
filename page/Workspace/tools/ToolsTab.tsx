/*
 * Lists a solution's tools, grouped under category headings when at least one tool has a category,
 * and picks the card that suits each tool. Without tools it offers the way to the chat instead.
 */
import { Calculator } from 'lucide-react';
import type { ToolDefinition } from '#page/solutions/tool-records.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { WorkspaceNavStore } from '../shared/navigation/nav-store.ts';
import type { TabPanelProps } from '../shared/panel-props.ts';
import { CalcToolCard } from './CalcToolCard.tsx';
import { ChatToolCard } from './ChatToolCard.tsx';
import { FileExportToolCard } from './FileExportToolCard.tsx';

function ToolList({ tools, solutionId }: { tools: ToolDefinition[]; solutionId: string }) {
  return (
    <Card flush>
      <div className="@container divide-y divide-line">
        {tools.map((tool) => {
          // Tested first, so that an export tool that also accepts files keeps its export buttons.
          if (tool.type === 'file-export') return <FileExportToolCard key={tool.id} tool={tool} />;
          // There is nothing to fill in, and files go to the expert.
          if (tool.acceptTypes && !tool.fields?.length)
            return <ChatToolCard key={tool.id} tool={tool} />;
          return <CalcToolCard key={tool.id} tool={tool} solutionId={solutionId} />;
        })}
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

const OTHERS = '其他';

/** All tools of the solution, ready to be filled in. */
export function ToolsTab({ solution }: TabPanelProps) {
  const { tools } = solution;
  if (tools.length === 0) return <NoTools />;

  const groupOf = ({ category = OTHERS }: ToolDefinition) => category;
  // The named categories come first in the set below, which puts the rest at the end: tools in
  // (none), A, B, A give A, B, 其他. Without any name a single heading would say nothing, so the
  // list stands alone.
  const named = tools.filter(({ category }) => category).map(groupOf);
  if (named.length === 0) {
    return (
      <Panel>
        <ToolList tools={tools} solutionId={solution.id} />
      </Panel>
    );
  }
  return (
    <Panel>
      {[...new Set([...named, ...tools.map(groupOf)])].map((group) => (
        <Section key={group} title={group}>
          <ToolList
            tools={tools.filter((tool) => groupOf(tool) === group)}
            solutionId={solution.id}
          />
        </Section>
      ))}
    </Panel>
  );
}
