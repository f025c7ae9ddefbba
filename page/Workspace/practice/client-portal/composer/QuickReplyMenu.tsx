/*
 * Lists the saved quick replies of the chosen category and puts the one that is pressed into the
 * channel's message field. The category and the open state of the form are in the session store,
 * and the category selects which query is read, so pressing a chip changes the list. Applying and
 * deleting are separate mutations: one writes to the channel's input and closes the menu, the
 * other edits the cached list.
 */
import { Plus, Trash2 } from 'lucide-react';
import { queryClient, useMutation, useQuery } from '#page/service/queries/query.ts';
import { QueryView } from '#page/service/queries/QueryView.tsx';
import { Chips } from '#page/ui/actions/Chips.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { firstCharacters } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { ListRow } from '#page/ui/layout/ListRow.tsx';
import { applyQuickReply, deleteQuickReply, quickRepliesQuery } from '../data/api.ts';
import { setChannelInput, setSession, useClientSessionStore } from '../data/stores.ts';
import { QuickReplyForm } from './QuickReplyForm.tsx';

const QUICK_REPLY_CATEGORIES = [
  { value: '', label: '全部' },
  { value: 'greeting', label: '问候' },
  { value: 'faq', label: '常见' },
  { value: 'pricing', label: '报价' },
  { value: 'followup', label: '跟进' },
  { value: 'closing', label: '结束' },
];

/**
 * The query object is kept in a variable because its key is needed again below: a delete must
 * change the very list that is on the screen, and that key depends on the category.
 */
export function QuickReplyMenu({ channel }: { channel: string }) {
  const category = useClientSessionStore((session) => session.qrCategory);
  const showForm = useClientSessionStore((session) => session.showCreateQR);
  const query = quickRepliesQuery(category);
  const replies = useQuery(query);
  const apply = useMutation({
    mutationFn: applyQuickReply,
    // The text comes from the result of applyQuickReply, not straight from the row. It replaces
    // what is in the field, unlike a voice transcript, which is added at the end. The menu closes
    // only on success, so after a failure it stays open for another try.
    onSuccess: (inputText) => {
      setChannelInput(channel, { inputText });
      setSession({ showQuickReplies: false });
    },
  });
  const remove = useMutation({
    mutationFn: deleteQuickReply,
    reloadsInDoubt: [query.queryKey],
    // The row is taken out of the cached list without waiting for a reload. Deleting id "b" from
    // a, b, c leaves a, c. If no list is cached, the optional call gives undefined instead of
    // failing.
    onSuccess: (_, id) =>
      queryClient.setQueryData(query.queryKey, (all) =>
        all?.filter(({ reply_id }) => reply_id !== id),
      ),
  });

  // Opening or closing the form with the plus button clears its title and content but not its
  // category. A row's key falls back to its index when reply_id is empty.
  return (
    <Card flush>
      <div className="flex items-start gap-3 py-2 pr-2 pl-3">
        <h2 className="shrink-0 leading-7 font-strong">快捷回复</h2>
        <div className="flex-1">
          <Chips
            label="模板分类"
            options={QUICK_REPLY_CATEGORIES}
            value={category}
            onChange={(qrCategory) => setSession({ qrCategory })}
          />
        </div>
        <IconButton
          size="small"
          icon={Plus}
          label="新建模板"
          aria-pressed={showForm}
          onClick={() => setSession({ showCreateQR: !showForm, newQRTitle: '', newQRContent: '' })}
        />
      </div>
      {showForm && <QuickReplyForm />}
      <div className="max-h-44 overflow-y-auto border-t border-line p-1">
        <QueryView query={replies} errorTitle="模板加载失败">
          {(loaded) =>
            loaded.length === 0 ? (
              <p className="py-4 text-center text-caption text-muted">暂无模板，点 + 创建</p>
            ) : (
              <ul>
                {loaded.map(({ reply_id, title, shortcut, content }, index) => (
                  <ListRow
                    key={reply_id || index}
                    onOpen={() => apply.mutate({ id: reply_id, content })}
                    action={
                      <IconButton
                        size="small"
                        icon={Trash2}
                        label={`删除模板 ${title}`}
                        tip="删除"
                        onClick={() => remove.mutate(reply_id)}
                      />
                    }
                  >
                    <span className="block truncate">
                      {title}
                      {shortcut && <code className="ml-2 text-caption text-muted">{shortcut}</code>}
                    </span>
                    <span className="block truncate text-caption text-muted">
                      {firstCharacters(content, 60)}
                    </span>
                  </ListRow>
                ))}
              </ul>
            )
          }
        </QueryView>
      </div>
    </Card>
  );
}
