/*
 * Draws the start view of the graph: four figures, a search field with its hits, and the
 * communities as cards. It keeps no state of its own. Text, result and error all arrive in the
 * search object, and typing goes straight back through its setText. Opening a node or a community
 * is left to the callbacks.
 */
import { Boxes, CircleDot, Gauge, Spline } from 'lucide-react';
import { failureText } from '#page/service/errors.ts';
import { CardButton } from '#page/ui/actions/CardButton.tsx';
import { GrowingList } from '#page/ui/data/GrowingList.tsx';
import { StatRow, StatTile } from '#page/ui/data/StatTile.tsx';
import { SearchField } from '#page/ui/fields/SearchField.tsx';
import { formatFixed, formatLocaleNumber } from '#page/ui/format/index.ts';
import { Grid } from '#page/ui/layout/Grid.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import { Spinner } from '#page/ui/states/Spinner.tsx';
import type { GraphCommunity, GraphStats } from './api.ts';
import { communityName } from './names.tsx';
import { NodeTable } from './NodeTable.tsx';
import type { NodeSearch } from './use-node-search.ts';

interface GraphOverviewViewProps {
  stats: GraphStats;
  communities: GraphCommunity[];
  /**
   * The text in here can be ahead of the result, which belongs to the last text after which typing
   * paused.
   */
  search: NodeSearch;
  onOpenNode: (id: string) => void;
  onOpenCommunity: (id: number) => void;
}

export function GraphOverviewView(props: GraphOverviewViewProps) {
  const { stats, communities, search, onOpenNode, onOpenCommunity } = props;
  // A blank text gives a null result, and a search without hits gives a count of 0; neither draws
  // a result section. The error is tested apart from the result, so a failure gets its own notice
  // and isn't mistaken for a search that found nothing.
  const { result, error } = search;
  // The heading of the hits shows result.count, which the service may state itself, so it can be
  // larger than the number of rows below. Cards are keyed by their place and not by id, so two
  // communities with the same id don't clash. Each card names at most three of its top nodes and
  // leaves the line out when there are none.
  return (
    <>
      <StatRow>
        <StatTile
          icon={<CircleDot aria-hidden />}
          label="节点"
          value={formatLocaleNumber(stats.nodes)}
        />
        <StatTile
          icon={<Spline aria-hidden />}
          label="边"
          value={formatLocaleNumber(stats.edges)}
        />
        <StatTile
          icon={<Boxes aria-hidden />}
          label="社区"
          value={formatLocaleNumber(stats.communities)}
        />
        <StatTile
          icon={<Gauge aria-hidden />}
          label="平均度"
          value={formatFixed(stats.avg_degree, 1)}
        />
      </StatRow>
      <SearchField
        label="搜索节点"
        placeholder="搜索节点（名称、类型…）"
        value={search.text}
        onChange={search.setText}
        end={
          search.searching ? (
            <span className="grid size-7 place-items-center">
              <Spinner label="搜索中" />
            </span>
          ) : undefined
        }
      />
      {error && <Notice tone="bad">搜索失败：{failureText(error)}</Notice>}
      {result && result.count > 0 && (
        <Section title={`搜索结果 (${result.count})`}>
          <div className="max-h-72 overflow-y-auto">
            <NodeTable
              label="搜索结果"
              rows={result.results.map((node) => ({ node }))}
              onOpen={onOpenNode}
            />
          </div>
        </Section>
      )}
      <Section title={`知识社区 (${communities.length})`}>
        <Grid of="cards">
          <GrowingList items={communities} of="div">
            {({ id, label, size, top_nodes }, place) => (
              <CardButton
                key={place}
                icon={<Boxes aria-hidden />}
                label={communityName(label, id)}
                aside={
                  <span className="shrink-0 text-caption leading-5 text-muted">{size} 节点</span>
                }
                onClick={() => onOpenCommunity(id)}
              >
                {top_nodes.length > 0 && (
                  <span className="truncate text-caption text-muted">
                    {top_nodes.slice(0, 3).join(', ')}
                  </span>
                )}
              </CardButton>
            )}
          </GrowingList>
        </Grid>
      </Section>
    </>
  );
}
