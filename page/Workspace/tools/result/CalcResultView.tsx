/*
 * Shows the result of a tool run as labelled tiles, the asked figure in bold. The data becomes
 * rows once, and both the tiles and the text to copy are made from them. One tool has a view of
 * its own and is handed on before that.
 */
import { calculatorOf } from '#bridge/calculators/index.ts';
import { resultRows } from '#bridge/calculators/rows.ts';
import type { ToolDefinition } from '#page/solutions/tool-records.ts';
import { CopyButton } from '#page/ui/actions/CopyButton.tsx';
import { Facts, LabelValueTile } from '#page/ui/data/Facts.tsx';
import { widthOf } from '#page/ui/format/index.ts';
import { useToolTexts } from '../texts.ts';
import { PeerRelativeResultView } from './PeerRelativeResultView.tsx';
import { ResultHeading, type ResultViewProps } from './ResultHeading.tsx';

/**
 * Long values get wider tiles: a width of 24 fits the normal one, 25 to 48 takes two, and from 49,
 * or with a line break, the whole row.
 */
function roomFor(text: string): 'two' | 'all' | undefined {
  const width = widthOf(text);
  if (width > 48 || text.includes('\n')) return 'all';
  return width > 24 ? 'two' : undefined;
}

/** Amounts of a form in 万元 or Hong Kong dollars come back in the same unit. */
const countsInYuan = ({ fields = [] }: ToolDefinition): boolean =>
  !fields.some(({ label }) => /万元|HKD/.test(label));

export function CalcResultView({ data, tool, source }: ResultViewProps) {
  // Stands before the early return because hooks must run in the same order on each render.
  const texts = useToolTexts();
  if (tool.id === 'pellan-os-signal') {
    return <PeerRelativeResultView data={data} tool={tool} source={source} />;
  }
  // Without a local source no calculator is named, so a result of the service is not read as the
  // local calculator's.
  const calculator = source === 'local' ? tool.localScript : undefined;
  const { leavesOut } = calculatorOf(calculator) ?? {};
  // Rows marked as detail are dropped here, and so are missing from the copied text as well.
  const rows = resultRows(data, calculator, countsInYuan(tool)).filter(({ detail }) => !detail);
  // What was written for the user is there to be pasted elsewhere.
  const written =
    tool.type === 'doc-generator' &&
    rows
      .map(({ label, value }) => `${label}：${value.includes('\n') ? '\n' : ''}${value}`)
      .join('\n');
  return (
    <div className="space-y-3">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <ResultHeading tool={tool} source={source} title={texts.result} />
        {written && <CopyButton text={written} label={texts.copyAll} />}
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
      {leavesOut && <p className="text-caption text-muted">{leavesOut}</p>}
      <p className="text-caption text-faint">{texts.reserve}</p>
    </div>
  );
}
