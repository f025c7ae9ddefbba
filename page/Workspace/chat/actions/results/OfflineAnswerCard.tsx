import type { OfflineAnswer } from '#bridge/records/inference.ts';
import { Badge } from '#page/ui/data/Badge.tsx';
import { lookUp } from '#page/ui/format/index.ts';
import { Markdown } from '#page/ui/markdown/index.tsx';
import { Remark, ResultCard } from './ResultCard.tsx';

const SOURCES = {
  calc: { sign: '🔢', label: '本地计算' },
  knowledge: { sign: '📚', label: '内置知识' },
  pattern: { sign: '🧠', label: '意图识别' },
  memory: { sign: '📝', label: '本机记忆' },
  fallback: { sign: '📡', label: '离线模式' },
};

export function OfflineAnswerCard({ answer }: { answer: OfflineAnswer }) {
  const { text, source, confidence, references, suggestOnline } = answer;
  const { sign, label } = lookUp(SOURCES, source) ?? SOURCES.fallback;
  const percent = Math.round(confidence * 100);
  return (
    <ResultCard
      sign={sign}
      title={`离线推理 · ${label}`}
      aside={percent > 0 && <Badge>置信度 {percent}%</Badge>}
    >
      <Markdown text={text} />
      {references.length > 0 && <Remark>参考：{references.join(', ')}</Remark>}
      {suggestOnline && <Remark sign="💡">连接网络后可获得更完整的 AI 专家分析</Remark>}
    </ResultCard>
  );
}
