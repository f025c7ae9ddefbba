/*
 * Lists the documents of a channel, has new ones made, and shows an opened one in place of the
 * list. Picking a kind in the menu starts the mutation, which names the list's key for reloading.
 * Its own key marks the channel as busy, and useWorking reads that mark, so the button and the
 * menu stay locked even when the user has left the view and come back.
 */
import { Sparkles } from 'lucide-react';
import { useState } from 'react';
import { useMutation, useQuery } from '#page/service/queries/query.ts';
import { QueryView } from '#page/service/queries/QueryView.tsx';
import { Button } from '#page/ui/actions/Button.tsx';
import { TileButton } from '#page/ui/actions/TileButton.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { digestsQuery, generateDigest } from '../data/api.ts';
import { useWorking, workKey } from '../data/work.ts';
import { DigestList } from './DigestList.tsx';
import { DigestReader } from './DigestReader.tsx';
import { DIGEST_TYPES, type DigestType } from './kinds.ts';

/** The documents that the AI makes of a conversation. */
export function ChannelDigestsView({ channel }: { channel: string }) {
  const digests = useQuery(digestsQuery(channel));
  const [menuOpen, setMenuOpen] = useState(false);
  const [readId, setReadId] = useState<string>();
  const generating = useWorking(channel, 'digest');
  const generate = useMutation({
    mutationKey: workKey(channel, 'digest'),
    // The readers come with the kind and not from the composer: an internal memo goes out with an
    // empty list, for the team, and a client report with 'all'.
    mutationFn: ({ id, visibleTo }: DigestType) => generateDigest(channel, id, visibleTo),
    // Runs after a failure too, so the menu closes either way.
    onSettled: () => setMenuOpen(false),
    reloads: [digestsQuery(channel).queryKey],
  });

  // Only the id is kept, and the document is looked up in the latest data, so an open one shows
  // its new state after a reload. When the id is not found there, the list is shown.
  const read = digests.data?.find(({ digest_id }) => digest_id === readId);
  if (read)
    return <DigestReader channel={channel} digest={read} onBack={() => setReadId(undefined)} />;
  return (
    <Panel width="reading">
      <Section
        title={digests.data ? `${digests.data.length} 份文档` : '文档'}
        aside={
          <Button
            look="primary"
            icon={Sparkles}
            busy={generating}
            aria-expanded={menuOpen}
            onClick={() => setMenuOpen(!menuOpen)}
          >
            生成报告
          </Button>
        }
      >
        {menuOpen && (
          <fieldset
            disabled={generating}
            className="mb-4 grid min-w-0 grid-cols-2 gap-2 disabled:opacity-45 @2xl:grid-cols-3"
          >
            {DIGEST_TYPES.map((kind) => (
              <TileButton
                key={kind.id}
                label={kind.label}
                note={kind.description}
                onClick={() => generate.mutate(kind)}
              />
            ))}
          </fieldset>
        )}
        <QueryView query={digests} errorTitle="文档加载失败">
          {(loaded) => <DigestList digests={loaded} onOpen={setReadId} />}
        </QueryView>
      </Section>
    </Panel>
  );
}
