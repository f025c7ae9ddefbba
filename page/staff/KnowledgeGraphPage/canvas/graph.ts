/*
 * Defines the nodes and edges of the graph and derives a node's colour and radius from its type,
 * agent and reference count.
 */
import { lookUp } from '#page/ui/format/index.ts';

export interface KnowledgeNode {
  id: string;
  label: string;
  type: 'agent' | 'knowledge' | 'rule' | 'solution';
  agentId: string;
  refCount: number;
  /** Of knowledge nodes only. */
  category?: string;
}

export interface KnowledgeEdge {
  /**
   * Both ends are node ids; seedLayout skips an edge if either is unknown.
   */
  source: string;
  target: string;
  type: 'owns' | 'references' | 'belongs';
}

export const AGENT_COLORS = {
  finance: '#3b82f6',
  legal: '#8b5cf6',
  cost: '#f59e0b',
  pulmonary: '#06b6d4',
  cs: '#ec4899',
  hr: '#10b981',
  invest: '#ef4444',
  sales: '#f97316',
  growth: '#a855f7',
  education: '#14b8a6',
  insurance_cs: '#0ea5e9',
};

export const NODE_TYPE_COLORS = {
  agent: '#6366f1',
  knowledge: '#3b82f6',
  rule: '#f59e0b',
  solution: '#10b981',
};

const NODE_BASE_RADIUS = { agent: 20, knowledge: 8, rule: 10, solution: 12 };

/**
 * Only agents have colours of their own; one without an entry takes the colour of its type.
 */
export const nodeColor = ({ type, agentId }: KnowledgeNode): string =>
  (type === 'agent' && lookUp(AGENT_COLORS, agentId)) || NODE_TYPE_COLORS[type];

/**
 * Growth stops at ten references: a category with 6 has 8 + 4.8 = 12.8, one with 30 has 16.
 */
export const nodeRadius = ({ type, refCount }: KnowledgeNode): number =>
  NODE_BASE_RADIUS[type] + Math.min(8, refCount * 0.8);
