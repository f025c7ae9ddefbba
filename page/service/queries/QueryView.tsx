import type { ReactNode } from 'react';
import { ErrorState } from '#page/ui/states/ErrorState.tsx';
import { RetryNotice } from '#page/ui/states/RetryNotice.tsx';
import { Skeleton } from '#page/ui/states/Skeleton.tsx';
import { failureText } from '../errors.ts';
import type { UseQueryResult } from './query.ts';

interface QueryViewProps<Data> {
  query: UseQueryResult<Data>;
  /** The heading of a failure: "合同加载失败". */
  errorTitle?: string;
  /** In place of three skeleton rows. */
  loading?: ReactNode;
  children: (data: Data) => ReactNode;
}

/** A skeleton, the failure with its retry, or the content. A failed reload keeps the content and says so. */
export function QueryView<Data>({
  query,
  errorTitle = '加载失败',
  loading = <Skeleton of="rows" />,
  children,
}: QueryViewProps<Data>) {
  const { data, error, isFetching } = query;
  const retry = () => void query.refetch();

  if (data === undefined) {
    return error ? (
      <ErrorState title={errorTitle} text={failureText(error)} onRetry={retry} />
    ) : (
      loading
    );
  }
  return (
    <>
      {error && (
        <div className="mb-3">
          <RetryNotice busy={isFetching} onRetry={retry}>
            刷新失败，以下为上次加载的内容：{failureText(error)}
          </RetryNotice>
        </div>
      )}
      {children(data)}
    </>
  );
}
