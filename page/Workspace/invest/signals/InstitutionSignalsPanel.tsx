import { RadioTower } from 'lucide-react';
import { useQuery } from '#page/service/queries/query.ts';
import { StatRow } from '#page/ui/data/StatTile.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { displayField, displayTitle, formatCount, toPercentText } from '../client/display.ts';
import {
  InvestEmptyNote,
  InvestErrorBanner,
  InvestLoadingCard,
  InvestPageFrame,
  InvestStatCard,
} from '../client/frame.tsx';
import { Grid, Remark, Rows, TitleLine } from '../client/pieces.tsx';
import { extractList, pick } from '../client/values.ts';
import { institutionsQuery } from './api.ts';

function SignalListSection({ title, payload }: { title: string; payload: unknown }) {
  const records = extractList(payload).slice(0, 8);
  return (
    <Section title={title}>
      {records.length === 0 ? (
        <InvestEmptyNote message={`${title}暂无数据。`} />
      ) : (
        <Rows>
          {records.map((record, index) => (
            <li key={index}>
              <TitleLine title={displayTitle(record)}>
                {displayField(record, ['ticker', 'status', 'weight_pct', 'allocation_pct'])}
              </TitleLine>
              <Remark
                lines={2}
                text={displayField(record, [
                  'reason',
                  'summary',
                  'signal',
                  'description',
                  'thesis',
                ])}
              />
            </li>
          ))}
        </Rows>
      )}
    </Section>
  );
}

const countOf = (payload: unknown) => formatCount(extractList(payload).length);

/** What institutions hold, and how earlier predictions turned out. */
export function InstitutionSignalsPanel() {
  const { data } = useQuery(institutionsQuery);
  const { funds, consensus, layers, predictions, accuracy } = data?.payloads ?? {};
  return (
    <InvestPageFrame
      title="机构/预测"
      subtitle="把 13F 机构持仓、共识信号和预测准确率放到验证层。"
      icon={RadioTower}
    >
      <InvestErrorBanner message={data?.error} />
      {data ? (
        <>
          <StatRow>
            <InvestStatCard label="机构记录" value={countOf(funds)} sub="13F / 披露列表" />
            <InvestStatCard label="共识信号" value={countOf(consensus)} sub="多空共识" />
            <InvestStatCard
              label="预测准确率"
              value={toPercentText(pick(accuracy, 'accuracy', 'overall_accuracy'))}
              sub={`${formatCount(pick(accuracy, 'verified_count'))} 已验证`}
            />
            <InvestStatCard label="产业层级" value={countOf(layers)} sub="持仓分布" />
          </StatRow>
          <Grid of="halves">
            <SignalListSection title="机构持仓" payload={funds} />
            <SignalListSection title="预测追踪" payload={predictions} />
            <SignalListSection title="机构共识" payload={consensus} />
            <SignalListSection title="产业链分布" payload={layers} />
          </Grid>
        </>
      ) : (
        <InvestLoadingCard />
      )}
    </InvestPageFrame>
  );
}
