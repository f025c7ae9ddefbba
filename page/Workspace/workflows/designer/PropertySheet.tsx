/*
 * Lists the properties of the selected node, or a hint to click one, above the count of nodes and
 * edges. It is for reading only and passes nothing back.
 */
import { agentField, expertTitle } from '#page/solutions/lookups/agent-names.ts';
import { LabelValueTile } from '#page/ui/data/Facts.tsx';
import type { CanvasNode } from '../engine/records.ts';
import { nodeTypeName } from './NodeBox.tsx';

interface PropertySheetProps {
  /**
   * Undefined while nothing is selected, and also when the selected id matches no node.
   */
  node: CanvasNode | undefined;
  nodeCount: number;
  edgeCount: number;
}

/**
 * A missing expert and an SLA of 0 or none both appear as a dash, while the row for the
 * description is dropped altogether when there is none. The expert's title is looked up together
 * with the agent.
 */
export function PropertySheet({ node, nodeCount, edgeCount }: PropertySheetProps) {
  return (
    <aside className="flex w-52 shrink-0 flex-col gap-3 overflow-y-auto border-l border-line p-4">
      <h2 className="font-strong">属性</h2>
      {node ? (
        <dl className="space-y-2">
          <LabelValueTile label="ID" value={node.node_id} />
          <LabelValueTile label="名称" value={node.label} />
          <LabelValueTile label="类型" value={nodeTypeName(node.node_type)} />
          <LabelValueTile label="智能体" value={agentField(node.agent)} />
          <LabelValueTile
            label="专家"
            value={node.expert ? expertTitle(node.agent, node.expert) : '—'}
          />
          <LabelValueTile label="SLA (分钟)" value={node.sla_minutes || '—'} />
          <LabelValueTile label="需审批" value={node.requires_approval ? '是' : '否'} />
          {node.description && <LabelValueTile label="描述" value={node.description} />}
        </dl>
      ) : (
        <p className="text-muted">点击节点查看属性</p>
      )}
      <p className="mt-auto text-caption text-muted">
        {nodeCount} 节点 · {edgeCount} 连线
      </p>
    </aside>
  );
}
