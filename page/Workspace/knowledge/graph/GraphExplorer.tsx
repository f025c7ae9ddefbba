/*
 * Lets the user walk from the overview of a graph into communities and nodes, and back. Each step
 * loads its data first and only then changes the place, which alone decides the view and the
 * title. All steps share one mutation, so a later step or a return overrides one still loading.
 */
import { Network } from 'lucide-react';
import { useState } from 'react';
import { failureText } from '#page/service/errors.ts';
import { useMutation } from '#page/service/queries/query.ts';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Spinner } from '#page/ui/states/Spinner.tsx';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import {
  fetchGraphCommunityDetail,
  fetchGraphNodeDetail,
  type GraphCommunity,
  type GraphCommunityDetail,
  type GraphNodeDetail,
  type GraphStats,
} from './api.ts';
import { GraphCommunityView } from './GraphCommunityView.tsx';
import { GraphNodeView } from './GraphNodeView.tsx';
import { GraphOverviewView } from './GraphOverviewView.tsx';
import { communityName } from './names.tsx';
import { useNodeSearch } from './use-node-search.ts';

/** An open node lies over an open community, and that over the overview. */
interface Place {
  /**
   * Stays set while a node lies over it, so that going back needs no loading.
   */
  community?: GraphCommunityDetail | undefined;
  detail?: GraphNodeDetail;
}

interface GraphExplorerProps {
  /** Of the overview. */
  title: string;
  stats: GraphStats;
  communities: GraphCommunity[];
}

export function GraphExplorer({ title: wholeGraph, ...overview }: GraphExplorerProps) {
  const [{ community, detail }, setPlace] = useState<Place>({});
  // Held here and not in the overview, which is unmounted while a node or community is open; so
  // the search is still there on return.
  const search = useNodeSearch();
  // What can't be opened leaves the view as it is. Of two presses only the later one arrives.
  const move = useMutation({
    mutationFn: (load: () => Promise<Place>) => load(),
    onError: (error) => addToast(`无法打开：${failureText(error)}`, 'error'),
  });
  // This handler must stay on the call: the library drops a call's own handlers once a newer call
  // is made, whereas one given to useMutation would let a slow earlier answer replace the later
  // place.
  const go = (load: () => Promise<Place>) =>
    move.mutate(load, { onSuccess: (place) => setPlace(place) });
  // The community is carried along, so a node opened from another node still returns to it.
  const openNode = (id: string) =>
    go(async () => ({ community, detail: await fetchGraphNodeDetail(id) }));
  const openCommunity = (id: number) =>
    go(async () => ({ community: await fetchGraphCommunityDetail(id) }));
  function back(): void {
    // Lets go of a step still loading, whose answer would otherwise open a view after the user
    // went back.
    move.reset();
    // There is no history of nodes: from the overview to node A and on to node B, one step back
    // shows the overview again.
    setPlace(detail ? { community } : {});
  }

  const title =
    detail?.node.label ??
    (community ? communityName(community.label, community.community_id) : wholeGraph);
  // A changed key also mounts the views anew, so the filter typed in a community is empty on
  // return.
  return (
    // Each view begins at its top.
    <Panel key={`${community?.community_id} ${detail?.node.id}`} width="reading">
      <PageHeader
        title={title}
        icon={<Network aria-hidden />}
        {...((detail ?? community) && { back: { label: '← 返回', onClick: back } })}
      >
        {move.isPending && <Spinner />}
      </PageHeader>
      {detail ? (
        <GraphNodeView detail={detail} onOpenNode={openNode} onOpenCommunity={openCommunity} />
      ) : community ? (
        <GraphCommunityView community={community} onOpenNode={openNode} />
      ) : (
        <GraphOverviewView
          {...overview}
          search={search}
          onOpenNode={openNode}
          onOpenCommunity={openCommunity}
        />
      )}
    </Panel>
  );
}
