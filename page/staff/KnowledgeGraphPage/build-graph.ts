/*
 * Turns the catalogue into the nodes and edges that the canvas and the detail pane read, and adds
 * up the totals for the agent lists.
 */
import type { KnowledgeEdge, KnowledgeNode } from './canvas/graph.ts';
import { agentKnowledgeCatalog } from './catalog.ts';
import { matchKnowledgeCategory } from './categories.ts';

export interface KnowledgeGraph {
  nodes: KnowledgeNode[];
  edges: KnowledgeEdge[];
}

export const agentSummaries = agentKnowledgeCatalog.map((agent) => ({
  ...agent,
  total: agent.mdCount + agent.ruleCount + agent.solutionCount,
}));

/** Each agent with its categories, its rules and its solutions; a rule refers to the categories of its files. */
export function buildKnowledgeGraph(): KnowledgeGraph {
  // Insertion order is kept and later decides which node is drawn on top.
  const nodes = new Map<string, KnowledgeNode>();
  const edges: KnowledgeEdge[] = [];

  for (const agent of agentKnowledgeCatalog) {
    const { id: agentId, name, categories } = agent;
    const root = `agent:${agentId}`;
    const add = (node: Omit<KnowledgeNode, 'agentId'>, tie?: KnowledgeEdge['type']) => {
      nodes.set(node.id, { ...node, agentId });
      if (tie) edges.push({ source: root, target: node.id, type: tie });
    };

    add({ id: root, label: name, type: 'agent', refCount: agent.mdCount + agent.ruleCount });
    for (const category of categories) {
      // The agent's id is needed in it: '培训' is a category of both hr and education.
      const id = `knowledge:${agentId}:${category}`;
      add({ id, label: category, type: 'knowledge', category, refCount: 0 }, 'owns');
    }
    // Has to follow the categories, since each file is looked up among the nodes already added.
    for (const { rule, knowledgeFiles } of agent.ruleKnowledgeLinks) {
      const id = `rule:${agentId}:${rule}`;
      // Makes 'tax rates' of 'finance_tax_rates'; a rule without the agent's prefix keeps its
      // whole name.
      const label = rule.replace(`${agentId}_`, '').replaceAll('_', ' ');
      add({ id, label, type: 'rule', refCount: knowledgeFiles.length }, 'owns');
      for (const file of knowledgeFiles) {
        const used = nodes.get(`knowledge:${agentId}:${matchKnowledgeCategory(file, categories)}`);
        // A file that matches no category adds no edge, though it still counts in the rule's own
        // refCount.
        if (!used) continue;
        edges.push({ source: id, target: used.id, type: 'references' });
        // Counts files, not rules: VAT reaches 6 from two rules with three files each.
        used.refCount += 1;
      }
    }
    if (agent.solutionCount > 0) {
      const id = `solution:${agentId}`;
      add({ id, label: `${name}方案`, type: 'solution', refCount: agent.solutionCount }, 'belongs');
    }
  }
  return { nodes: [...nodes.values()], edges };
}
