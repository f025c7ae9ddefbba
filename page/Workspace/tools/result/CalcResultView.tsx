import { CopyButton } from '#page/ui/actions/CopyButton.tsx';
import { Facts, LabelValueTile } from '#page/ui/data/Facts.tsx';
import { widthOf } from '#page/ui/format/index.ts';
import { useToolTexts } from '../texts.ts';
import { PeerRelativeResultView } from './PeerRelativeResultView.tsx';
import { ResultHeading, type ResultViewProps } from './ResultHeading.tsx';
import { resultRows } from './rows.ts';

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
