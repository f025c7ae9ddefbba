/*
 * Shows how a stock is valued beside its peers: a verdict with a confidence badge, a note, and
 * tiles with the ratios. The data is read as unknown values, so each text has a fallback and a
 * missing part still gives a complete view. Codes are turned into labels through the tables below;
 * a code that they lack is shown as it came.
 */
import { isRecord } from '#page/service/requests/schema.ts';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Facts, LabelValueTile } from '#page/ui/data/Facts.tsx';
import { formatFixedOrDash, formatSignedPercent } from '#page/ui/format/index.ts';
import type { Tone } from '#page/ui/look/tone.ts';
import type { ResultData } from '../run/run-tool.ts';
import { ResultHeading, type ResultViewProps } from './ResultHeading.tsx';

const PEER_VERDICT_LABELS: Record<string, string> = {
  undervalued_quality: '低估质量候选',
  quality_priced_in: '优质但已定价',
  value_trap_check: '价值陷阱复核',
  avoid_or_shortlist_review: '谨慎/回避复核',
  insufficient_valuation_data: '估值数据不足',
  watchlist: '观察名单',
};
const VALUATION_POSITION_LABELS: Record<string, string> = {
  deep_discount: '深度折价',
  discount: '折价',
  in_line: '基本匹配同行',
  slight_premium: '小幅溢价',
  premium: '明显溢价',
  unknown: '不可比',
};
/**
 * The label of the badge and its tone belong together, so a new level needs both.
 */
const VALUATION_CONFIDENCE: Record<string, [label: string, tone: Tone]> = {
  high: ['高置信度', 'good'],
  medium: ['中置信度', 'warn'],
  low: ['低置信度', 'bad'],
};

/**
 * Lets nested fields be read without a check at each step: what is no record counts as an empty
 * one.
 */
const asRecord = (value: unknown): ResultData => (isRecord(value) ? value : {});

/**
 * An empty text counts as missing, like a value of another type.
 */
const word = (value: unknown, otherwise: string): string =>
  typeof value === 'string' && value ? value : otherwise;

const pair = (pe: unknown, pb: unknown): string =>
  `${formatFixedOrDash(pe, 2)} / ${formatFixedOrDash(pb, 2)}`;

/** How a stock is valued beside its peers. */
export function PeerRelativeResultView({ data, tool, source }: ResultViewProps) {
  // The service's answer is passed on whole, so the record may sit inside its "data" field.
  // Without such a field the answer itself is the record.
  const inner = data['data'];
  const record = isRecord(inner) ? inner : data;
  const peers = asRecord(record['peer_relative']);
  const target = asRecord(peers['target']);

  // The fallbacks are codes, not labels: with no peer data the lookups give 估值数据不足, 不可比 and 低置信度.
  const verdict = word(peers['relative_verdict'], 'insufficient_valuation_data');
  const position = word(peers['valuation_position'], 'unknown');
  const confidence = word(peers['confidence'], 'low');
  // A level outside the table, such as "very_high", is shown as that word in the tone of a low
  // one.
  const [confidenceLabel, tone] = VALUATION_CONFIDENCE[confidence] ?? [confidence, 'bad'];
  // The peers' own note comes first, then the summary of the record, then a fixed sentence.
  const note = word(peers['note'], word(record['summary'], '暂无相对同行说明'));

  return (
    <div className="space-y-3">
      <ResultHeading tool={tool} source={source} title="相对同行结论" />
      <div>
        <div className="text-caption text-muted">相对结论</div>
        <div className="flex flex-wrap items-center gap-2">
          <span className="text-figure font-strong">{PEER_VERDICT_LABELS[verdict] ?? verdict}</span>
          <Badge tone={tone}>{confidenceLabel}</Badge>
        </div>
        <p className="text-muted">{note}</p>
      </div>
      <Facts>
        <LabelValueTile
          label="Pellan OS"
          value={formatFixedOrDash(record['pellan_os_signal'], 1)}
        />
        <LabelValueTile label="估值位置" value={VALUATION_POSITION_LABELS[position] ?? position} />
        <LabelValueTile label="PE 相对同行" value={formatSignedPercent(peers['pe_vs_peer_pct'])} />
        <LabelValueTile label="PB 相对同行" value={formatSignedPercent(peers['pb_vs_peer_pct'])} />
        <LabelValueTile label="目标 PE/PB" value={pair(target['pe'], target['pb'])} />
        <LabelValueTile
          label="同行 PE/PB"
          value={pair(peers['peer_avg_pe'], peers['peer_avg_pb'])}
        />
      </Facts>
      <p className="text-caption text-faint">
        {`目标估值来源：${word(target['source'], 'unknown')}；本结论仅用于投研排序与复核，不构成交易建议。`}
      </p>
    </div>
  );
}
