import { Badge } from '#page/ui/data/Badge.tsx';
import { LabelValueTile } from '#page/ui/data/Facts.tsx';
import { Progress } from '#page/ui/data/Progress.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Disclosure } from '#page/ui/layout/Disclosure.tsx';
import { displayField, displayTitle } from '../client/display.ts';
import { InvestEmptyNote } from '../client/frame.tsx';
import { RawJson, Remark, TitleLine } from '../client/pieces.tsx';
import { asRecord, toNumberOrNull, type InvestRecord } from '../client/values.ts';
import {
  directionLabel,
  pillarList,
  quadrantLabel,
  scoreBarColour,
  scoreBarFill,
  signalCategoryLabel,
  signalList,
} from './four-pillars.ts';

function Pillar({ pillar }: { pillar: InvestRecord }) {
  const name = displayField(pillar, ['name', 'label']);
  const score = toNumberOrNull(pillar['score']);
  return (
    <div className="space-y-1">
      <TitleLine title={name}>{displayField(pillar, 'score')}</TitleLine>
      <p className="text-caption text-muted">
        {directionLabel(pillar['direction'])} · {displayField(pillar, 'confidence', '置信度待评估')}
      </p>
      <Progress label={name} percent={scoreBarFill(score ?? 0)} tone={scoreBarColour(score)} />
    </div>
  );
}

interface FourPillarQuadrantViewProps {
  fourPillar: unknown;
  chinaQuadrant: InvestRecord[];
}

export function FourPillarQuadrantView({ fourPillar, chinaQuadrant }: FourPillarQuadrantViewProps) {
  const record = asRecord(fourPillar) ?? chinaQuadrant[0];
  if (!record) return <InvestEmptyNote message="暂无中国象限 / 四柱归因数据。" />;
  const pillars = pillarList(record).slice(0, 4);
  const signals = signalList(record).slice(0, 6);

  return (
    <Card flush>
      <div className="divide-y divide-line">
        <div className="space-y-2 p-4">
          <dl className="grid grid-cols-[2fr_1fr_1fr] gap-3">
            <LabelValueTile
              label="当前象限"
              value={<b className="font-strong">{quadrantLabel(record)}</b>}
            />
            <LabelValueTile
              label="综合分"
              value={displayField(record, ['composite_score', 'score', 'overall_score'])}
            />
            <LabelValueTile
              label="置信度"
              value={displayField(
                record,
                ['confidence', 'confidence_level', 'quality_gate'],
                '待评估',
              )}
            />
          </dl>
          <Remark
            text={displayField(
              record,
              ['overall_advice', 'summary', 'reason', 'strategy_implication'],
              '等待系统生成策略含义。',
            )}
          />
        </div>
        {pillars.length > 0 && (
          <div className="grid grid-cols-2 gap-4 p-4">
            {pillars.map((pillar, index) => (
              <Pillar key={index} pillar={pillar} />
            ))}
          </div>
        )}
        {signals.length > 0 && (
          <div className="space-y-2 p-4">
            <h3 className="text-caption text-muted">信号与动作建议</h3>
            {signals.map((signal, index) => (
              <div key={index}>
                <TitleLine title={displayField(signal, ['name', 'indicator', 'title'])}>
                  <Badge>{signalCategoryLabel(signal['category'])}</Badge>
                </TitleLine>
                <Remark text={displayField(signal, ['note', 'reason', 'conclusion', 'summary'])} />
              </div>
            ))}
          </div>
        )}
        {chinaQuadrant.length > 0 && (
          <div className="space-y-2 p-4">
            <h3 className="text-caption text-muted">象限候选</h3>
            {chinaQuadrant.slice(0, 4).map((entry, index) => (
              <TitleLine key={index} title={displayTitle(entry)}>
                {displayField(entry, ['quadrant', 'reason', 'summary'])}
              </TitleLine>
            ))}
          </div>
        )}
        <Disclosure title="查看原始数据">
          <RawJson value={fourPillar ?? chinaQuadrant} />
        </Disclosure>
      </div>
    </Card>
  );
}
