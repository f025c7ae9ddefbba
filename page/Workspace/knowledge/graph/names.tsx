/*
 * Turns the type and community values of nodes into words and colours for the screen. A type that
 * isn't in the table is shown as it came, in the neutral tone.
 */
import { Badge } from '#page/ui/data/Badge.tsx';
import { lookUp } from '#page/ui/format/index.ts';
import type { Hue } from '#page/ui/look/tone.ts';

const NODE_TYPES: Record<string, { name: string; tone: Hue }> = {
  company: { name: '公司', tone: 'info' },
  industry: { name: '行业', tone: 'violet' },
  sector: { name: '赛道', tone: 'cyan' },
  concept: { name: '主题', tone: 'warn' },
  policy: { name: '政策', tone: 'bad' },
  index: { name: '指数', tone: 'good' },
};

export const nodeTypeName = (type: string): string => lookUp(NODE_TYPES, type)?.name ?? type;

/**
 * An empty label falls back to the number, so id 7 without a label reads 板块 #7.
 */
export const communityName = (label: string, id: number): string => label || `板块 #${id}`;

export function GraphNodeTypeBadge({ type }: { type: string }) {
  return <Badge tone={lookUp(NODE_TYPES, type)?.tone ?? 'neutral'}>{nodeTypeName(type)}</Badge>;
}
