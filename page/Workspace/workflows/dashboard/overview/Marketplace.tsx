/*
 * Searches shared workflow templates and installs them for an agent. The search text is part of
 * the query, so each change asks for another result, while a separate copy of the last one
 * received stays on screen until new data replaces it. Each row installs on its own and reports
 * success by a toast.
 */
import { Store } from 'lucide-react';
import { useState } from 'react';
import { useKept, useKeptMutation } from '#page/session/kept.ts';
import { failureText } from '#page/service/errors.ts';
import { useQuery } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { GrowingList } from '#page/ui/data/GrowingList.tsx';
import { SearchField } from '#page/ui/fields/SearchField.tsx';
import { NamedIcon } from '#page/ui/look/icons.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import { Skeleton } from '#page/ui/states/Skeleton.tsx';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { installMarketplaceListing } from '../../engine/client.ts';
import type { MarketplaceListing } from '../../engine/records.ts';
import { marketplaceQuery } from '../api.ts';
import { Rows } from '#page/ui/layout/Rows.tsx';
import { Row } from '../layout.tsx';

/**
 * Stars are rounded and the number is not: 4.6 gives five stars and 4.6, while 0.4 gives no star,
 * just the number. The cap holds a rating above 5 to five stars. Zero or less counts as not rated.
 */
const ratingText = (rating: number) =>
  rating > 0 ? `${'★'.repeat(Math.min(5, Math.round(rating)))} ${rating}` : '暂无评分';

function Listing({ agentName, listing }: { agentName: string; listing: MarketplaceListing }) {
  // The listing id in the key gives each template its own pending state, so installing one doesn't
  // mark the buttons of the others as busy.
  const install = useKeptMutation(`listings/${listing.listing_id}`, {
    mutationFn: () => installMarketplaceListing(agentName, listing.listing_id),
    onSuccess: () => addToast('安装成功', 'success'),
  });
  return (
    <Row
      mark={<NamedIcon name={listing.icon} />}
      title={listing.title}
      tags={listing.is_fork && <Badge>衍生版</Badge>}
      note={listing.description}
    >
      <span className="text-right">
        <span className="block">{ratingText(listing.avg_rating)}</span>
        {listing.install_count} 次安装
      </span>
      <Button size="small" busy={install.isPending} onClick={() => install.mutate()}>
        安装
      </Button>
    </Row>
  );
}

/** Templates that others share. The list follows every letter. */
export function Marketplace({ agentName }: { agentName: string }) {
  // Held through useKept under a fixed key and not in plain component state, unlike the listings
  // below.
  const [search, setSearch] = useKept('marketplace/search', '');
  const { data, error, refetch } = useQuery(marketplaceQuery(agentName, search));
  // A search that fails leaves what the one before it found.
  const [listings, setListings] = useState(data);
  // Set during rendering, which React answers by rendering again at once, before the old rows are
  // painted. The comparison ends that loop: in the second pass both are the same object. While a
  // new search has no data yet, the condition fails and the earlier rows stay.
  if (data && data !== listings) setListings(data);

  // Error and rows aren't exclusive: after a failed search the notice stands above the earlier
  // results, and its button repeats the current search. The skeleton shows only before the first
  // result and without an error. An empty result is an array and not undefined, so it gets the
  // empty state instead of the skeleton.
  return (
    <Section
      title="工作流市场"
      aside={
        <SearchField
          label="搜索模板"
          placeholder="搜索模板..."
          value={search}
          onChange={setSearch}
        />
      }
    >
      <div className="space-y-2">
        {error && (
          <Notice
            tone="warn"
            action={
              <Button size="small" look="quiet" onClick={() => void refetch()}>
                重试
              </Button>
            }
          >
            模板搜索失败：{failureText(error)}
          </Notice>
        )}
        {!listings && !error && <Skeleton of="rows" lines={5} />}
        {listings?.length === 0 && (
          <Card flush>
            <EmptyState icon={Store} title="暂无模板" />
          </Card>
        )}
        {listings && listings.length > 0 && (
          <Rows>
            <GrowingList items={listings}>
              {(listing) => (
                <Listing key={listing.listing_id} agentName={agentName} listing={listing} />
              )}
            </GrowingList>
          </Rows>
        )}
      </div>
    </Section>
  );
}
