/*
 * Searches the messages of a channel and lists what is found. Two texts are kept apart: the typed
 * one lives in the channel's inputs and changes with every key, while the asked one is local and
 * moves on Enter, so the service is not asked for each letter. The results belong to the asked
 * text, and the marks in them follow the typed one. The button and Escape both close the search,
 * except for an Escape that belongs to an input method.
 */
import { Search, X } from 'lucide-react';
import { useState } from 'react';
import { useQuery } from '#page/service/queries/query.ts';
import { QueryView } from '#page/service/queries/QueryView.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { isForInputMethod } from '#page/ui/fields/keys.ts';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { searchQuery } from '../data/api.ts';
import { setChannelInput, setSession, useChannelInput } from '../data/stores.ts';
import { SearchResult } from './SearchResult.tsx';

export function MessageSearch({ channel }: { channel: string }) {
  const typed = useChannelInput(channel, 'searchQuery');
  // Starts from the stored text, so a search left standing is run again when the view is mounted
  // anew.
  const [asked, setAsked] = useState(typed.trim());
  const results = useQuery({ ...searchQuery(channel, asked), enabled: asked !== '' });

  const search = () => {
    if (!typed.trim()) return;
    // Setting the same text again would change no state and fetch nothing, so a repeated search is
    // a refetch. With 合同 already asked, Enter fetches it once more, while 租赁 starts a query of its
    // own.
    if (typed.trim() === asked) void results.refetch();
    else setAsked(typed.trim());
  };
  const close = () => {
    setSession({ showSearch: false });
    // Left in place, the old text would be searched again at the next opening.
    setChannelInput(channel, { searchQuery: '' });
  };

  return (
    <div
      role="search"
      className="flex max-h-1/3 shrink-0 flex-col border-b border-line"
      onKeyDown={({ key, nativeEvent }) =>
        key === 'Escape' && !isForInputMethod(nativeEvent) && close()
      }
    >
      <div className="flex items-center gap-2 py-2 pr-2 pl-4">
        <div className="flex-1">
          <TextField
            label="搜索内容"
            labelHidden
            placeholder="搜索消息..."
            autoFocus
            start={<Search aria-hidden />}
            value={typed}
            onChange={(text) => setChannelInput(channel, { searchQuery: text })}
            onEnter={search}
          />
        </div>
        {!!results.data?.length && (
          <span className="text-caption text-muted">{results.data.length} 条结果</span>
        )}
        <IconButton size="small" icon={X} label="关闭搜索" onClick={close} />
      </div>
      {asked && (
        <div className="overflow-y-auto px-4 pb-2">
          <QueryView query={results} errorTitle="搜索失败">
            {(found) =>
              found.length === 0 ? (
                <p className="text-caption text-muted">没有找到相关消息</p>
              ) : (
                <ul className="divide-y divide-line">
                  {found.map((message, index) => (
                    <SearchResult
                      key={message.message_id || index}
                      message={message}
                      sought={typed.trim()}
                    />
                  ))}
                </ul>
              )
            }
          </QueryView>
        </div>
      )}
    </div>
  );
}
