export const NODE_TYPE_LABELS = {
  agent: '智能体',
  knowledge: '知识文件',
  rule: '计算规则',
  solution: '解决方案',
};

export const EDGE_TYPE_LABELS = { owns: '拥有', references: '引用', belongs: '归属' };

export function Dot({ color }: { color: string }) {
  return <span className="size-2 shrink-0 rounded-full" style={{ background: color }} />;
}
