/*
 * Renders the discovered sources and the current graph from the state object handed in, and holds
 * no state of its own. Clicks go back to that object: a source fills the form, a node is expanded,
 * and two buttons ask for evidence or stock candidates. The answers to those two are not drawn
 * here, just their busy flags. Sources and graph are independent, so a list of sources can stand
 * above the empty state while there is no graph.
 */
import { Podcast, Waypoints } from 'lucide-react';
import { Button } from '#page/ui/actions/Button.tsx';
import { CardButton } from '#page/ui/actions/CardButton.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { StatRow, StatTile } from '#page/ui/data/StatTile.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import { Grid } from '#page/ui/layout/Grid.tsx';
import { InterviewNodeCard } from './cards.tsx';
import type { InterviewGraphResult } from './records.ts';
import type { InterviewGraph } from './use-interview-graph.ts';

/**
 * At most six sources are offered, in the order received. The score is compared with undefined
 * instead of being tested for truth, so a score of 0 still gets its badge.
 */
function Sources({ state }: { state: InterviewGraph }) {
  return (
    <Section title="候选信源">
      <Grid of="cards">
        {state.sources.slice(0, 6).map((source, index) => (
          <CardButton
            key={index}
            label={source.source_name || source.host_or_author || '候选信源'}
            icon={<Podcast aria-hidden />}
            aside={source.quality_score !== undefined && <Badge>{source.quality_score}</Badge>}
            onClick={() => state.applyDiscoveredSource(source)}
          >
            <span className="line-clamp-2 text-caption text-muted">
              {source.why_relevant || source.platform || '点击填入为新线索'}
            </span>
          </CardButton>
        ))}
      </Grid>
    </Section>
  );
}

/**
 * The tiles count the whole graph while the cards stop at eight nodes: with 12 nodes the tile says
 * 12 and four have no card.
 */
function Nodes({ state, graph }: { state: InterviewGraph; graph: InterviewGraphResult }) {
  // The two flags are separate, so a search for evidence does not make the candidates button busy,
  // nor the other way round.
  const { trail, searchingEvidence, findingCandidates } = state;
  // Counts distinct layers and leaves out signals without one: "chip", "chip", "" and "grid" give
  // 2.
  const layers = new Set(graph.signals.map((signal) => signal.value_chain_layer).filter(Boolean));
  return (
    <>
      <StatRow>
        <StatTile label="节点" value={graph.nodes.length} />
        <StatTile label="关系边" value={graph.edges.length} />
        <StatTile label="产业层级" value={layers.size} />
        <StatTile label="验证项" value={graph.verification_plan.length} />
      </StatRow>
      <Section
        title="图谱节点"
        aside={
          <>
            <Button size="small" busy={searchingEvidence} onClick={state.searchEvidence}>
              {searchingEvidence ? '搜索中...' : '3. 自动搜索证据'}
            </Button>
            <Button size="small" busy={findingCandidates} onClick={state.requestStockCandidates}>
              {findingCandidates ? '生成中...' : '生成选股线索'}
            </Button>
          </>
        }
      >
        <ol aria-label="展开路径" className="mb-3 flex flex-wrap gap-1.5 empty:hidden">
          {trail.map((name, index) => (
            <li key={index} className="max-w-full overflow-hidden">
              <Badge tone="info">{name}</Badge>
            </li>
          ))}
        </ol>
        <Grid of="cards">
          {graph.nodes.slice(0, 8).map((node, index) => (
            <InterviewNodeCard key={index} node={node} onExpand={() => state.expandNode(node)} />
          ))}
        </Grid>
      </Section>
    </>
  );
}

/** Beside the form: the sources found, and the graph's nodes. */
export function GraphColumn({ state }: { state: InterviewGraph }) {
  // The last name in the trail is the node expanded most recently. The notice quotes it, so it
  // needs a trail that is not empty as well as a graph.
  const { graph, trail, sources } = state;
  return (
    <div className="space-y-6">
      {graph && trail.length > 0 && (
        <Notice tone="info">
          <p>当前结果：已沿「{trail.at(-1)}」展开二跳图谱</p>
          <p className="text-caption text-muted">
            下方节点是该节点的下一层人物、公司、供应链瓶颈和验证线索；可继续点任一节点深入。
          </p>
        </Notice>
      )}
      {sources.length > 0 && <Sources state={state} />}
      {graph ? (
        <Nodes state={state} graph={graph} />
      ) : (
        <EmptyState
          icon={Waypoints}
          title="等待访谈图谱"
          text="先发现信源或直接输入线索构建图谱。"
        />
      )}
    </div>
  );
}
