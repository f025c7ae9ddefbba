/*
 * Shows one document of an account as a row that unfolds to its content, with buttons to copy and
 * delete it. The type picks the emoji, label and tone, and a marker tells when the document is
 * still waiting to be synced. Whether the row is open isn't decided here: the props from RowState
 * pass straight through to Disclosure.
 */
import { Trash2 } from 'lucide-react';
import { toastFailure, useMutation } from '#page/service/queries/query.ts';
import { sourceName } from '#page/solutions/lookups/source-names.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { CopyButton } from '#page/ui/actions/CopyButton.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { Status } from '#page/ui/data/Status.tsx';
import { formatShortDateTime, lookUp } from '#page/ui/format/index.ts';
import { Disclosure } from '#page/ui/layout/Disclosure.tsx';
import { listKey } from '../../shared/offline-list/offline-list.ts';
import { deleteAccountDocument, type AccountDocument } from './account-documents.ts';
import type { RowState } from './DocumentRows.tsx';
import { DOCUMENT_TYPE_STYLES } from './styles.ts';

interface DocumentItemProps extends RowState {
  solutionId: string;
  document: AccountDocument;
}

export function DocumentItem({ solutionId, document, ...state }: DocumentItemProps) {
  const { id, type, content, updatedAt, source, unsent } = document;
  // Used for the row and its tooltip, and also in the failure message, so an untitled document is
  // named the same in both.
  const title = document.title || '未命名文档';
  // A type without a style of its own takes that of `other`, so that entry must stay in the table.
  const style = lookUp(DOCUMENT_TYPE_STYLES, type) ?? DOCUMENT_TYPE_STYLES.other;
  const remove = useMutation({
    reloadsInDoubt: [listKey('文档', solutionId)],
    // Needs both ids: the solution's, which also keys the list to reload, and the document's.
    mutationFn: () => deleteAccountDocument(solutionId, id),
    // The message names the document, because the user may have moved on to another row by the
    // time the deletion fails.
    onError: (error) => toastFailure(error, `「${title}」未能删除`),
  });

  // The note adds an origin only for a source that is set and isn't 'manual'; otherwise it is the
  // time alone. Without content both the text and the copy button are left out, so an empty
  // document unfolds to its delete button.
  return (
    <Disclosure
      {...state}
      mark={<Emoji>{style.emoji}</Emoji>}
      title={<span title={title}>{title}</span>}
      note={
        formatShortDateTime(updatedAt) +
        (source && source !== 'manual' ? ` · 来自 ${sourceName(source)}` : '')
      }
      aside={
        <>
          {unsent && <Status tone="warn">待同步</Status>}
          <Badge tone={style.tone}>{style.label}</Badge>
        </>
      }
    >
      {content && (
        <p className="mb-2 ml-9 max-w-reading wrap-anywhere whitespace-pre-wrap">{content}</p>
      )}
      <div className="ml-7 flex gap-1">
        {content && <CopyButton text={content} label="复制内容" />}
        <Button
          size="small"
          look="quiet"
          icon={Trash2}
          busy={remove.isPending}
          onClick={() => remove.mutate()}
        >
          删除
        </Button>
      </div>
    </Disclosure>
  );
}
