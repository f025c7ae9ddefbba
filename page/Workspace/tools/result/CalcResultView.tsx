import { Badge } from '#page/ui/data/Badge.tsx';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { Facts, LabelValueTile } from '#page/ui/data/Facts.tsx';
import type { ResultData, ToolRunResult } from '../run/run-tool.ts';
import type { Tool } from '../tool.ts';
import { PeerRelativeResultView } from './PeerRelativeResultView.tsx';
import { resultRows } from './rows.ts';

export interface ResultViewProps {
  data: ResultData;
  tool: Tool;
  source?: ToolRunResult['source'];
}

export function ResultHeading({ tool, title, source }: ResultViewProps & { title: string }) {
  return (
    <div className="flex flex-wrap items-center gap-2">
      <Emoji>{tool.icon}</Emoji>
      <span>{`${tool.name} · ${title}`}</span>
      {source && <Badge>{source === 'local' ? '📱 本地计算' : '☁️ 云端计算'}</Badge>}
    </div>
  );
}

/** Takes a whole line; Chinese characters are twice as wide as others. */
const isLong = (text: string): boolean =>
  text.includes('\n') || text.length + (text.match(/[^\0-ÿ]/g)?.length ?? 0) > 24;

export function CalcResultView({ data, tool, source }: ResultViewProps) {
  if (tool.id === 'pellan-os-signal') {
    return <PeerRelativeResultView data={data} tool={tool} source={source} />;
  }
  const rows = resultRows(data, tool);
  return (
    <div className="space-y-3">
      <ResultHeading data={data} tool={tool} source={source} title="计算结果" />
      {rows.length > 0 ? (
        <Facts>
          {rows.map(({ label, value }) => (
            <LabelValueTile key={label} label={label} value={value} wide={isLong(value)} />
          ))}
        </Facts>
      ) : (
        <p className="text-muted">没有可以显示的结果</p>
      )}
      {source === 'local' && tool.localScript === 'calc_cost_estimate' && (
        <p className="text-caption text-muted">离线时按建筑工程的参考单价估算，不分结构形式</p>
      )}
      <p className="text-caption text-faint">结果仅供参考，具体以实际为准</p>
    </div>
  );
}
