/*
 * Shows the stored list of imports and, below it, the other kinds of source with a hint on how far
 * each is available. The stored list can outlive the orders themselves, so each row combines what
 * its import recorded with whether its orders are loaded now. Removal is passed up to the parent
 * by id; the cards of the lower section have no action of their own.
 */
import { CircleCheck, Database, Trash2 } from 'lucide-react';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { GrowingList } from '#page/ui/data/GrowingList.tsx';
import { formatDateTime, lookUp } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { hasBrandPermission } from '../../ledger/permissions.ts';
import type { ErpConnection } from './connections.ts';
import { erpSourceKinds } from './kinds.ts';

interface ConnectionRowProps {
  connection: ErpConnection;
  /** Whether its orders are there: they go with the window, and when another file takes their place. */
  loaded: boolean;
  /**
   * Reachable only with the "erp:manage" permission, as the button is not rendered otherwise.
   */
  onRemove: () => void;
}

function ConnectionRow({ connection, loaded, onRemove }: ConnectionRowProps) {
  const { name, lastSyncAt, config } = connection;
  // An import that succeeded, fully or in part, shows as "gone" once its orders are no longer
  // loaded, which asks the user to import it again. An empty one keeps its status, because it had
  // no orders to lose. "gone" exists just for display and is not written to the connection.
  const lastSyncStatus =
    loaded || connection.lastSyncStatus === 'empty' ? connection.lastSyncStatus : 'gone';
  // Undefined when the stored provider is not among the known kinds; the row then gets a plain
  // document icon and no description.
  const kind = lookUp(erpSourceKinds, connection.provider);
  return (
    <li className="flex items-center gap-3 px-3 py-2">
      <Emoji>{kind?.icon ?? '📄'}</Emoji>
      <div className="min-w-0 flex-1">
        <p className="flex items-center gap-2">
          <span title={name} className="truncate">
            {name}
          </span>
          {lastSyncStatus === 'success' && (
            <CircleCheck aria-label="全部导入" className="text-good" />
          )}
          {lastSyncStatus === 'partial' && <Badge tone="warn">跳过 {config.droppedCount} 行</Badge>}
          {lastSyncStatus === 'empty' && <Badge tone="warn">未导入订单</Badge>}
          {lastSyncStatus === 'gone' && <Badge tone="warn">需重新导入</Badge>}
        </p>
        <p className="text-caption text-muted">{kind?.description}</p>
      </div>
      <p className="text-caption text-muted tabular-nums">
        上次同步: {formatDateTime(lastSyncAt)}
        {config.rowCount && ` · ${config.rowCount} 条`}
      </p>
      {hasBrandPermission('erp:manage') && (
        <IconButton size="small" icon={Trash2} label={`删除 ${name}`} onClick={onRemove} />
      )}
    </li>
  );
}

/**
 * Manual CSV is left out because the section is about sources to connect. The watched folder stays
 * in and gets its own hint, as it is started with a button and not through a bridge to another
 * application.
 */
const OTHER_KINDS = Object.entries(erpSourceKinds).filter(([id]) => id !== 'manual_csv');

interface DataSourcesProps {
  /**
   * Undefined is allowed because a batch need not have a source. Such an entry does no harm, since
   * the lookup is by connection id, which is a string.
   */
  connections: ErpConnection[];
  /** The ids of those whose orders are there. */
  loaded: ReadonlySet<string | undefined>;
  onRemove: (id: string) => void;
}

/**
 * Rows are keyed by connection id, and the same id answers whether the orders are loaded and which
 * entry to remove. Importing a file again makes a new connection, so loaded has to hold the
 * current ids: with an old one the row would ask for another import although the orders are there.
 */
export function DataSources({ connections, loaded, onRemove }: DataSourcesProps) {
  return (
    <div className="space-y-6">
      <Card flush>
        {connections.length === 0 && (
          <EmptyState
            icon={Database}
            title="尚未配置 ERP 数据源"
            text="点击「导入 CSV」上传订单数据，或连接 ERP 系统"
          />
        )}
        <ul className="divide-y divide-line">
          <GrowingList items={connections}>
            {(one) => (
              <ConnectionRow
                key={one.id}
                connection={one}
                loaded={loaded.has(one.id)}
                onRemove={() => onRemove(one.id)}
              />
            )}
          </GrowingList>
        </ul>
      </Card>
      <Section title="可连接的 ERP 系统">
        <div className="grid grid-cols-[repeat(auto-fill,minmax(16rem,1fr))] gap-3">
          {OTHER_KINDS.map(([id, { name, icon, description }]) => (
            <Card key={id}>
              <p className="flex gap-2 text-muted">
                <Emoji>{icon}</Emoji>
                {name}
              </p>
              <p className="mt-1 text-caption text-muted">{description}</p>
              <p className="mt-1 text-caption text-faint">
                {id === 'watch_dir'
                  ? '需桌面客户端，点击「监听目录」开启'
                  : '需桌面客户端的本地应用桥接，暂未开放'}
              </p>
            </Card>
          ))}
        </div>
      </Section>
    </div>
  );
}
