/*
 * Renders one quadrant view as a card: headline figures, pillar scores, signals, the list of
 * candidates and the raw data. The view is the four-pillar record if there is one, otherwise the
 * first candidate. Labels and bar colours come from `four-pillars.ts`, and blank texts are
 * replaced by a dash or a short remark, so a half-filled record still renders.
 */
import { Badge } from '#page/ui/data/Badge.tsx';
import { LabelValueTile } from '#page/ui/data/Facts.tsx';
import { Progress } from '#page/ui/data/Progress.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Disclosure } from '#page/ui/layout/Disclosure.tsx';
import { RawJson } from '#page/ui/data/RawJson.tsx';
import { Remark } from '#page/ui/data/Remark.tsx';
import { TitleLine } from '#page/ui/layout/TitleLine.tsx';
import { InvestEmptyNote } from '../client/frame.tsx';
import { toNumberOrNull } from '../client/values.ts';
import {
  directionLabel,
  quadrantLabel,
  scoreBarColour,
  scoreBarFill,
  signalCategoryLabel,
} from './four-pillars.ts';
import type { FourPillarView, Pillar } from './records.ts';

function PillarScore({ pillar: { name, score, direction, confidence } }: { pillar: Pillar }) {
  // An empty score is passed on as undefined. If no number results, the bar is filled as for 0,
  // but `scoreBarColour` receives the null itself and can tell a missing score from a real 0.
  const points = toNumberOrNull(score || undefined);
  const title = name || '—';
  return (
    <div className="space-y-1">
      <TitleLine title={title}>{score || '—'}</TitleLine>
      <p className="text-caption text-muted">
        {directionLabel(direction)} · {confidence || '置信度待评估'}
      </p>
      <Progress label={title} percent={scoreBarFill(points ?? 0)} tone={scoreBarColour(points)} />
    </div>
  );
}

/**
 * `fourPillar` may be undefined and `chinaQuadrant` may be empty; either one is enough to show the
 * card.
 */
interface FourPillarQuadrantViewProps {
  fourPillar: FourPillarView | undefined;
  chinaQuadrant: FourPillarView[];
}

export function FourPillarQuadrantView({ fourPillar, chinaQuadrant }: FourPillarQuadrantViewProps) {
  // Headline, pillars and signals all come from this one record; fields of the two sources are
  // never mixed.
  const view = fourPillar ?? chinaQuadrant[0];
  if (!view) return <InvestEmptyNote message="暂无中国象限 / 四柱归因数据。" />;
  // Caps what is drawn: of six pillars the last two get no bar. The grid has two columns, so four
  // pillars make two rows.
  const pillars = view.pillars.slice(0, 4);
  const signals = view.signals.slice(0, 6);

  // Pillars, signals and candidates drop out with their heading when empty, so no bare divider is
  // left. The candidate list includes the first entry even when that entry is also the view above.
  // The raw data is that of `fourPillar`, or without it an array with the `as_sent` of all
  // candidates, including those beyond the four listed.
  return (
    <Card flush>
      <div className="divide-y divide-line">
        <div className="space-y-2 p-4">
          <dl className="grid grid-cols-[2fr_1fr_1fr] gap-3">
            <LabelValueTile
              label="当前象限"
              value={<b className="font-strong">{quadrantLabel(view)}</b>}
            />
            <LabelValueTile label="综合分" value={view.composite_score || '—'} />
            <LabelValueTile label="置信度" value={view.confidence || '待评估'} />
          </dl>
          <Remark text={view.advice || '等待系统生成策略含义。'} />
        </div>
        {pillars.length > 0 && (
          <div className="grid grid-cols-2 gap-4 p-4">
            {pillars.map((pillar, index) => (
              <PillarScore key={index} pillar={pillar} />
            ))}
          </div>
        )}
        {signals.length > 0 && (
          <div className="space-y-2 p-4">
            <h3 className="text-caption text-muted">信号与动作建议</h3>
            {signals.map((signal, index) => (
              <div key={index}>
                <TitleLine title={signal.name || '—'}>
                  <Badge>{signalCategoryLabel(signal.category)}</Badge>
                </TitleLine>
                <Remark text={signal.note || '—'} />
              </div>
            ))}
          </div>
        )}
        {chinaQuadrant.length > 0 && (
          <div className="space-y-2 p-4">
            <h3 className="text-caption text-muted">象限候选</h3>
            {chinaQuadrant.slice(0, 4).map((entry, index) => (
              <TitleLine key={index} title={entry.title}>
                {entry.position || '—'}
              </TitleLine>
            ))}
          </div>
        )}
        <Disclosure title="查看原始数据">
          <RawJson value={fourPillar?.as_sent ?? chinaQuadrant.map(({ as_sent }) => as_sent)} />
        </Disclosure>
      </div>
    </Card>
  );
}
