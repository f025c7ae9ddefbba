/*
 * Shows institution holdings, consensus signals, industry layers and predictions, all from one
 * query over several sources. A source can fail while the others load: its payload is then
 * undefined, its tile shows '—' and its list is left out. The tiles count whole lists, while the
 * sections beneath show only the first rows. The loading card stands only while nothing has
 * arrived yet.
 */
import { RadioTower } from 'lucide-react';
import { useQuery } from '#page/service/queries/query.ts';
import { StatRow } from '#page/ui/data/StatTile.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { Grid } from '#page/ui/layout/Grid.tsx';
import { Remark } from '#page/ui/data/Remark.tsx';
import { Rows } from '#page/ui/layout/Rows.tsx';
import { TitleLine } from '#page/ui/layout/TitleLine.tsx';
import { DemoMark } from '#page/ui/states/DemoMark.tsx';
import { formatCount, toPercentText } from '../client/display.ts';
import {
  InvestEmptyNote,
  InvestLoadError,
  InvestLoadingCard,
  InvestPageFrame,
  InvestStatCard,
} from '../client/frame.tsx';
import { hasPayload } from '../client/loading.ts';
import { institutionsQuery } from './api.ts';
import type { InstitutionSignal } from './records.ts';

/**
 * The panel passes a payload straight through, so the section itself has to tell a failed source
 * from an empty one.
 */
interface SignalListSectionProps {
  /**
   * Also opens the empty note: '机构持仓' gives '机构持仓暂无数据。'.
   */
  title: string;
  /** Undefined when they didn't load. */
  signals: InstitutionSignal[] | undefined;
}

function SignalListSection({ title, signals }: SignalListSectionProps) {
  // Undefined and [] must stay apart. A list that didn't load renders nothing, because an empty
  // note would claim that there is no data; a list that loaded with no entries does get the note.
  // Of a longer list the first eight rows appear, in the order they came.
  if (!signals) return null;
  return (
    <Section title={title}>
      {signals.length === 0 ? (
        <InvestEmptyNote message={`${title}暂无数据。`} />
      ) : (
        <Rows padded>
          {signals.slice(0, 8).map((signal, index) => (
            <li key={index}>
              <TitleLine title={signal.title}>{signal.state || '—'}</TitleLine>
              <Remark lines={2} text={signal.reason || '—'} />
            </li>
          ))}
        </Rows>
      )}
    </Section>
  );
}

/** What institutions hold, and how earlier predictions turned out. */
export function InstitutionSignalsPanel() {
  // On a first load no error shows until fetching ends; once something has arrived, the error area
  // is rendered during a refetch too.
  const { data, isFetching, refetch } = useQuery(institutionsQuery);
  // The fallback {} lets this work before the first answer. Every name is then undefined, which
  // the tiles and sections treat as not loaded.
  const { funds, consensus, layers, predictions, accuracy } = data?.payloads ?? {};
  const cameAny = hasPayload(data);
  return (
    <InvestPageFrame
      title="机构/预测"
      subtitle="把 13F 机构持仓、共识信号和预测准确率放到验证层。"
      icon={RadioTower}
      mark={accuracy?.is_demo && <DemoMark />}
    >
      {(cameAny || !isFetching) && (
        <InvestLoadError message={data?.error} partial={cameAny} onRetry={() => void refetch()} />
      )}
      {cameAny ? (
        <>
          <StatRow>
            <InvestStatCard
              label="机构记录"
              value={formatCount(funds?.length)}
              sub="13F / 披露列表"
            />
            <InvestStatCard
              label="共识信号"
              value={formatCount(consensus?.length)}
              sub="多空共识"
            />
            <InvestStatCard
              label="预测准确率"
              value={toPercentText(accuracy?.accuracy)}
              sub={`${formatCount(accuracy?.verified_count)} 已验证${accuracy?.is_demo ? '（演示）' : ''}`}
            />
            <InvestStatCard label="产业层级" value={formatCount(layers?.length)} sub="持仓分布" />
          </StatRow>
          <Grid of="halves">
            <SignalListSection title="机构持仓" signals={funds} />
            <SignalListSection title="预测追踪" signals={predictions} />
            <SignalListSection title="机构共识" signals={consensus} />
            <SignalListSection title="产业链分布" signals={layers} />
          </Grid>
        </>
      ) : (
        isFetching && <InvestLoadingCard />
      )}
    </InvestPageFrame>
  );
}
