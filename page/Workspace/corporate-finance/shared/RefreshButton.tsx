/*
 * An icon button that fetches the given query again on a press and shows itself busy during any
 * fetch.
 */
import { RefreshCw } from 'lucide-react';
import type { UseQueryResult } from '#page/service/queries/query.ts';
import { IconButton } from '#page/ui/actions/IconButton.tsx';

export const RefreshButton = ({ query }: { query: UseQueryResult }) => (
  <IconButton
    icon={RefreshCw}
    label="刷新"
    busy={query.isFetching}
    onClick={() => void query.refetch()}
  />
);
