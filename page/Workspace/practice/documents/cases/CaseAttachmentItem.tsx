/*
 * Draws one file of a case as a row that unfolds to its description, AI summary, tags and a
 * download button. Whether it is open is decided by the surrounding `DocumentRows`, whose state is
 * passed straight to `Disclosure`. Details that are blank are left out or replaced.
 */
import { Download } from 'lucide-react';
import { useMutation } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { formatShortDateTime } from '#page/ui/format/index.ts';
import { Disclosure } from '#page/ui/layout/Disclosure.tsx';
import type { RowState } from '../DocumentRows.tsx';
import { categoryStyle } from '../styles.ts';
import { downloadCaseAttachment, type CaseAttachment } from './api.ts';

export function CaseAttachmentItem({ file, ...state }: RowState & { file: CaseAttachment }) {
  const style = categoryStyle(file.category);
  // Each row has its own mutation, so a running download marks the button of that file alone.
  const download = useMutation({ mutationFn: downloadCaseAttachment });
  // A blank size shows as a dash and a blank date is dropped; the service's category label goes
  // before the one from the styles. Tags serve as React keys, which must be unique, so repeated
  // ones are merged: a, b, a gives two badges.
  return (
    <Disclosure
      {...state}
      mark={<Emoji>{style.emoji}</Emoji>}
      title={<span title={file.file_name}>{file.file_name}</span>}
      note={
        <>
          {file.file_size_display || '—'}
          {file.created_at && ` · ${formatShortDateTime(file.created_at)}`}
          {file.has_text && ' · 已提取文本'}
        </>
      }
      aside={<Badge tone={style.tone}>{file.category_label || style.label}</Badge>}
    >
      <div className="space-y-2 pl-9 wrap-anywhere">
        {file.description && <p className="max-w-reading text-muted">{file.description}</p>}
        {file.ai_summary && (
          <div className="max-w-reading">
            <h3 className="text-caption text-muted">AI 摘要</h3>
            <p className="whitespace-pre-wrap">{file.ai_summary}</p>
          </div>
        )}
        {file.ai_tags.length > 0 && (
          <div className="flex flex-wrap gap-1">
            {[...new Set(file.ai_tags)].map((tag) => (
              <Badge key={tag}>{tag}</Badge>
            ))}
          </div>
        )}
        <div className="flex items-center gap-3">
          <Button
            size="small"
            icon={Download}
            busy={download.isPending}
            onClick={() => download.mutate(file)}
          >
            下载
          </Button>
          <span className="truncate text-caption text-faint">{file.mime_type}</span>
        </div>
      </div>
    </Disclosure>
  );
}
