/*
 * Collects title, content and category for a new quick reply and saves it. The fields live in the
 * session store, so what was typed outlasts this form being unmounted. Saving trims title and
 * content, then closes the form and has the quick reply lists reloaded.
 */
import { useMutation } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { SelectField } from '#page/ui/fields/SelectField.tsx';
import { TextArea } from '#page/ui/fields/TextArea.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { createQuickReply, QUICK_REPLIES_KEY } from '../data/api.ts';
import { setSession, useClientSessionStore } from '../data/stores.ts';

/**
 * These values are stored with the reply, and the menu's filter chips use the same ones. 'general'
 * has no chip of its own there, so keep the two lists in mind together when changing a value.
 */
const CATEGORIES = [
  { value: 'general', label: '通用' },
  { value: 'greeting', label: '问候语' },
  { value: 'faq', label: '常见问答' },
  { value: 'pricing', label: '报价相关' },
  { value: 'followup', label: '跟进话术' },
  { value: 'closing', label: '结束语' },
];

export function QuickReplyForm() {
  const { newQRTitle: title, newQRContent: content, newQRCat: category } = useClientSessionStore();
  const save = useMutation({
    mutationFn: () => createQuickReply(title.trim(), content.trim(), category),
    // qrCategory is reset too, so that the new reply isn't hidden behind a filter for another
    // category. newQRCat is left alone, and the next reply starts with the category used last.
    onSuccess: () =>
      setSession({ showCreateQR: false, newQRTitle: '', newQRContent: '', qrCategory: '' }),
    reloads: [QUICK_REPLIES_KEY],
  });
  return (
    <div className="space-y-2 px-3 pb-3">
      <TextField
        label="标题"
        labelHidden
        placeholder="标题"
        autoFocus
        value={title}
        onChange={(newQRTitle) => setSession({ newQRTitle })}
      />
      <TextArea
        label="内容"
        labelHidden
        placeholder="内容"
        rows={2}
        value={content}
        onChange={(newQRContent) => setSession({ newQRContent })}
      />
      <div className="grid grid-cols-[8rem_auto] justify-start gap-2">
        <SelectField
          label="分类"
          labelHidden
          options={CATEGORIES}
          value={category}
          onChange={(newQRCat) => setSession({ newQRCat })}
        />
        <Button
          busy={save.isPending}
          disabled={!title.trim() || !content.trim()}
          onClick={() => save.mutate()}
        >
          保存
        </Button>
      </div>
    </div>
  );
}
