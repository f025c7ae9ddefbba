import { CopyButton } from '#page/ui/actions/CopyButton.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { Facts, LabelValueTile } from '#page/ui/data/Facts.tsx';
import { widthOf } from '#page/ui/format/index.ts';
import type { ResultData, ToolRunResult } from '../run/run-tool.ts';
import { useToolTexts } from '../texts.ts';
import type { Tool } from '../tool.ts';
import { PeerRelativeResultView } from './PeerRelativeResultView.tsx';
import { resultRows } from './rows.ts';

export interface ResultViewProps {
  data: ResultData;
  tool: Tool;
  source?: ToolRunResult['source'];
}

type Heading = Omit<ResultViewProps, 'data'> & { title: string };

export function ResultHeading({ tool, title, source }: Heading) {
  const { local, remote } = useToolTexts();
  return (
    <div className="flex flex-wrap items-center gap-2">
      <Emoji>{tool.icon}</Emoji>
      <span>{`${tool.name} · ${title}`}</span>
      {source && <Badge>{source === 'local' ? local : remote}</Badge>}
    </div>
  );
}

function roomFor(text: string): 'two' | 'all' | undefined {
  const width = widthOf(text);
  if (width > 48 || text.includes('\n')) return 'all';
  return width > 24 ? 'two' : undefined;
}

export function CalcResultView({ data, tool, source }: ResultViewProps) {
  const texts = useToolTexts();
  if (tool.id === 'pellan-os-signal') {
    return <PeerRelativeResultView data={data} tool={tool} source={source} />;
  }
  const rows = resultRows(data, tool);
  // What was written for the user is there to be pasted elsewhere.
  const written =
    tool.type === 'doc-generator' ? rows.find(({ value }) => roomFor(value)) : undefined;
  return (
    <div className="space-y-3">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <ResultHeading tool={tool} source={source} title={texts.result} />
        {written && <CopyButton text={written.value} label={`复制${written.label}`} />}
      </div>
      {rows.length > 0 ? (
        <Facts>
          {rows.map(({ label, value, asked }) => (
            <LabelValueTile
              key={label}
              label={label}
              value={asked ? <strong className="font-strong">{value}</strong> : value}
              wide={roomFor(value)}
            />
          ))}
        </Facts>
      ) : (
        <p className="text-muted">{texts.nothing}</p>
      )}
      {source === 'local' && tool.localScript === 'calc_cost_estimate' && (
        <p className="text-caption text-muted">离线时按建筑工程的参考单价估算，不分结构形式</p>
      )}
      <p className="text-caption text-faint">{texts.reserve}</p>
    </div>
  );
}
