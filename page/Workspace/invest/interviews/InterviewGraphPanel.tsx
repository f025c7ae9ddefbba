/*
 * Lays out the interview research page around a single useInterviewGraph call. Its state object
 * goes to both columns, so a source clicked on the right can fill the form on the left. The
 * sections below read the graph, the evidence and the candidates from the same state and appear as
 * their data arrives: without a graph the optional chains yield undefined, and CardSection draws
 * nothing.
 */
import { Waypoints } from 'lucide-react';
import type { ReactNode } from 'react';
import { Section } from '#page/ui/layout/Section.tsx';
import { Grid } from '#page/ui/layout/Grid.tsx';
import { Remark } from '#page/ui/data/Remark.tsx';
import { displayValue } from '../client/display.ts';
import { InvestErrorBanner, InvestPageFrame } from '../client/frame.tsx';
import {
  EvidencePageCard,
  EvidenceSearchTaskCard,
  InterviewEdgeCard,
  InterviewSignalCard,
  StockCandidateCard,
  ValueChainPositionCard,
} from './cards.tsx';
import { GraphColumn } from './GraphColumn.tsx';
import type { EvidenceDiscoveryResult } from './records.ts';
import { SeedSection } from './SeedSection.tsx';
import { useInterviewGraph } from './use-interview-graph.ts';

/** Nothing without cards. */
function CardSection({ title, children }: { title: string; children: ReactNode[] | undefined }) {
  // Covers undefined, when there is no graph, and an empty array, when the graph has no such
  // entries. In both cases the heading goes too.
  if (!children?.length) return null;
  return (
    <Section title={title}>
      <Grid of="cards">{children}</Grid>
    </Section>
  );
}

/**
 * Up to eight search tasks are shown, but every fetched page. The outer section stays even if no
 * page was fetched; just the inner one disappears.
 */
function Evidence({ evidence }: { evidence: EvidenceDiscoveryResult }) {
  return (
    <Section title="自动搜索与证据抓取">
      <div className="space-y-3">
        <Remark text={evidence.note} />
        <Grid of="cards">
          {evidence.search_tasks.slice(0, 8).map((task, index) => (
            <EvidenceSearchTaskCard key={index} task={task} />
          ))}
        </Grid>
        <CardSection title="已抓取 URL 摘要">
          {evidence.fetched_pages.map((page, index) => (
            <EvidencePageCard key={index} page={page} />
          ))}
        </CardSection>
      </div>
    </Section>
  );
}

/** From a seed to the network of interviews around it, and on to the stocks that it points to. */
export function InterviewGraphPanel() {
  const state = useInterviewGraph();
  // The candidates are a list of their own in the state and are not read from the graph, so their
  // section does not wait for one here.
  const { graph, evidence, candidates } = state;
  // Each entry becomes a "key: value" text. Without a graph the empty object gives an empty list,
  // and the line at the foot of the page is left out.
  const quality = Object.entries(graph?.source_quality ?? {}).map(
    ([key, value]) => `${key}: ${displayValue(value)}`,
  );

  // Each signal card gets the whole verification plan, because it looks up its own item there by
  // signal_id.
  return (
    <InvestPageFrame
      title="访谈图谱情报"
      subtitle="从高质量访谈网络追踪人物、公司、关键问题和产业链信号，并生成股票候选。"
      icon={Waypoints}
    >
      <InvestErrorBanner message={state.error} />
      <div className="grid grid-cols-[22rem_minmax(0,1fr)] gap-6">
        <SeedSection state={state} />
        <GraphColumn state={state} />
      </div>
      <CardSection title="关系边与证据来源">
        {graph?.edges.slice(0, 8).map((edge, index) => (
          <InterviewEdgeCard key={index} edge={edge} />
        ))}
      </CardSection>
      <CardSection title="由图谱归纳的产业链位置">
        {graph?.value_chain_positions.map((position, index) => (
          <ValueChainPositionCard key={index} position={position} />
        ))}
      </CardSection>
      {evidence && <Evidence evidence={evidence} />}
      <CardSection title="相关股票候选">
        {candidates.map((candidate, index) => (
          <StockCandidateCard key={index} candidate={candidate} />
        ))}
      </CardSection>
      <CardSection title="产业链信号与验证">
        {graph?.signals.slice(0, 6).map((signal, index) => (
          <InterviewSignalCard key={index} signal={signal} plan={graph.verification_plan} />
        ))}
      </CardSection>
      {quality.length > 0 && (
        <p className="text-caption wrap-anywhere text-muted">信源质量：{quality.join(' · ')}</p>
      )}
    </InvestPageFrame>
  );
}
