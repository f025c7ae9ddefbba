/*
 * Draws a card with one row for each upload: its name, its target if it has one, its size and a
 * sign of its status. The component keeps no state of its own; the rows follow `items`, and
 * presses go back to the caller through `onRetry` and `onRemove`. Retrying is offered only after
 * an error, removing in every status.
 */
import { CircleAlert, CircleCheck, FileText, X } from 'lucide-react';
import { Button } from '#page/ui/actions/Button.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Spinner } from '#page/ui/states/Spinner.tsx';
import type { Upload } from './use-uploads.ts';

/**
 * Counted from the front of `items`: with 25 entries the last five get no row until earlier ones
 * leave the list.
 */
const SHOWN_AT_MOST = 20;

/**
 * The rows never send anything themselves, so a caller may list entries that have no `send`.
 */
export type ListedFile = Omit<Upload, 'send'>;

/**
 * `onRetry` gets the whole entry in the caller's own type, with any fields beyond `ListedFile`;
 * for `onRemove` the id is enough.
 */
interface UploadListProps<Item> {
  items: Item[];
  onRetry: (item: Item) => void;
  onRemove: (id: string) => void;
}

export function UploadList<Item extends ListedFile>({
  items,
  onRetry,
  onRemove,
}: UploadListProps<Item>) {
  return (
    <Card flush>
      <ul aria-label="上传列表" className="divide-y divide-line">
        {items.slice(0, SHOWN_AT_MOST).map((item) => {
          // The size is rounded to whole units of 1024 bytes: 1536 bytes show as 2 KB, and fewer
          // than 512 as 0 KB.
          const { id, file, to, status, error } = item;
          return (
            <li key={id} className="flex min-h-9 items-center gap-3 py-1 pr-2 pl-4">
              <FileText aria-hidden className="text-muted" />
              <span className="min-w-0 flex-1 truncate" title={file.name}>
                {file.name}
                {to && <span className="text-muted"> → {to}</span>}
              </span>
              <span className="shrink-0 text-caption text-muted tabular-nums">
                {Math.round(file.size / 1024)} KB
              </span>
              {status === 'uploading' && <Spinner label="上传中" />}
              {status === 'done' && (
                <CircleCheck role="img" aria-label="已上传" className="text-good" />
              )}
              {status === 'error' && (
                <span
                  role="alert"
                  className="flex max-w-1/2 items-center gap-1.5 text-caption wrap-anywhere text-bad"
                >
                  <CircleAlert aria-hidden />
                  {error}
                </span>
              )}
              {status === 'error' && (
                <Button size="small" aria-label={`重试 ${file.name}`} onClick={() => onRetry(item)}>
                  重试
                </Button>
              )}
              <IconButton
                size="small"
                icon={X}
                label={`移除 ${file.name}`}
                tip="从列表中移除"
                onClick={() => onRemove(id)}
              />
            </li>
          );
        })}
      </ul>
    </Card>
  );
}
