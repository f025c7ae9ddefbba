/*
 * Compares imported shop orders with the settlements in the ledger, month by month and brand by
 * brand. Orders come from a picked file or a watched folder through the import hook; pressing the
 * run button sums them, holds the sums against the settlements under the rules and keeps the
 * outcome with the inputs it was made of. On each render those inputs are compared with the
 * current ones, and a result whose inputs have changed is still listed but marked as outdated.
 * Rights are checked separately for importing and for reconciling.
 */
import { FolderSearch, Play, RefreshCw, Upload } from 'lucide-react';
import { useKept } from '#page/session/kept.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Tabs } from '#page/ui/actions/Tabs.tsx';
import { StatRow, StatTile } from '#page/ui/data/StatTile.tsx';
import { Status } from '#page/ui/data/Status.tsx';
import { formatLocaleNumber } from '#page/ui/format/index.ts';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import type { Tone } from '#page/ui/look/tone.ts';
import type { Brand } from '../ledger/records.ts';
import { useBrandLedger } from '../ledger/store.ts';
import { hasBrandPermission } from '../ledger/permissions.ts';
import { aggregateErpOrders } from './orders/aggregate.ts';
import { useOrderImport, type Batch } from './orders/use-order-import.ts';
import {
  internalSide,
  ordersLeftOver,
  reconcileSettlements,
  type ReconciliationResult,
} from './reconcile/reconcile.ts';
import { ReconResults } from './reconcile/ReconResults.tsx';
import { ReconRules } from './reconcile/ReconRules.tsx';
import { loadReconRules, saveReconRules, type ReconciliationRule } from './reconcile/rules.ts';
import { DataSources } from './sources/DataSources.tsx';

/** The last results, with what they were made of. */
interface Run {
  /**
   * Batches, rules and brands are kept by reference and later compared by identity. A change to
   * them has to arrive as a new array, or an old result would pass for current.
   */
  batches: Batch[];
  rules: ReconciliationRule[];
  results: ReconciliationResult[];
  /** Whose orders had no settlement. */
  leftOver: string[];
  /** The ledger then: settlements are only ever added. */
  brands: Brand[];
  /**
   * The count is enough to notice a new settlement, and it stays the same when a result is written
   * into an existing one, so a write-back does not outdate its own run.
   */
  settlementCount: number;
}

/** So many of the brands and months without a settlement are named. */
const NAMED = 8;

/**
 * The tab labels count what is switched on, not what exists: of four rules with one off, the label
 * says 3.
 */
const countOn = (list: { enabled: boolean }[]) => list.filter(({ enabled }) => enabled).length;

/** Holds the shops' orders against the ledger's settlements. */
export function ErpSyncPanel() {
  const orders = useOrderImport();
  // Connections outlive their orders while batches hold those loaded now. The difference between
  // the two is how the source list knows which file has to be imported again.
  const { batches, rows, connections, watchedDir } = orders;
  // This list changes only after saveReconRules reports success, so the page does not show a rule
  // setting that was not stored.
  const [rules, setRules] = useKept('erp/rules', loadReconRules);
  const [tab, setTab] = useKept<'connections' | 'rules' | 'results'>('erp/tab', 'connections');
  // Undefined means that nothing was run yet, which is different from a run without results: just
  // the latter can report orders left over.
  const [run, setRun] = useKept<Run | undefined>('erp/run', undefined);
  const results = run?.results ?? [];
  const ledger = useBrandLedger();
  // Names what has changed since the run, or is falsy when nothing has or there was no run. Orders
  // and rules are checked first, so if the ledger changed too, the notice speaks of the orders or
  // rules.
  const changed =
    run &&
    (run.batches !== batches || run.rules !== rules
      ? '订单或规则'
      : (run.brands !== ledger.brands || run.settlementCount !== ledger.settlements.length) &&
        '品牌台账');

  const reconcile = () => {
    // Matching and the list of leftovers get the same two inputs. Taken from separate reads, an
    // order could be missing from both or appear in both.
    const settlements = internalSide(ledger);
    const sums = aggregateErpOrders(rows);
    // The rules, batches and ledger are stored together with the results in one step, so there is
    // no moment in which new results are judged by old inputs.
    setRun({
      batches,
      rules,
      results: reconcileSettlements(settlements, sums, rules),
      leftOver: ordersLeftOver(settlements, sums),
      brands: ledger.brands,
      settlementCount: ledger.settlements.length,
    });
    setTab('results');
  };

  // Several statuses can share a tile: 3 matched and 2 within tolerance show as 5. A count of 0
  // stays neutral, so an empty alert tile is not coloured as bad.
  const tile = (label: string, tone: Tone, ...statuses: ReconciliationResult['status'][]) => {
    const count = results.filter(({ status }) => statuses.includes(status)).length;
    return <StatTile label={label} value={count} tone={count > 0 ? tone : 'neutral'} />;
  };

  // The run button needs rows as well as the right to use it. Leftovers are named only while the
  // run is current, at most eight of them: with 11 groups the first 8 are listed, followed by 等 11
  // 组.
  return (
    <Panel>
      <PageHeader
        title="ERP 同步 & 自动对账"
        mark={<RefreshCw aria-hidden className="order-first text-accent" />}
        note="连接 ERP → 自动汇总 → 规则引擎对账 → 差异预警"
      >
        {hasBrandPermission('erp:import') && (
          <>
            <Button icon={Upload} onClick={() => void orders.importPickedFile()}>
              导入 CSV
            </Button>
            {watchedDir ? (
              <Button onClick={orders.stopWatch}>
                <Status tone="good" live>
                  <span className="text-body text-fg">监听中 · 停止</span>
                </Status>
              </Button>
            ) : (
              <Button icon={FolderSearch} onClick={() => void orders.startWatch()}>
                监听目录
              </Button>
            )}
          </>
        )}
        {hasBrandPermission('erp:run_recon') && (
          <Button look="primary" icon={Play} disabled={rows.length === 0} onClick={reconcile}>
            执行对账
          </Button>
        )}
      </PageHeader>
      <div className="space-y-2 empty:hidden">
        {watchedDir && (
          <Notice tone="info">
            正在监听 {watchedDir}：新放入的 CSV 文件约一分钟内导入，离开本页后停止监听
          </Notice>
        )}
        {orders.warnings.map(({ file, warning }) => (
          <Notice key={file} tone="warn">
            {warning}
          </Notice>
        ))}
        {orders.closed > 0 && <Notice>{orders.closed} 条已取消或已关闭的订单未计入</Notice>}
        {orders.repeated > 0 && (
          <Notice tone="warn">
            {orders.repeated} 条订单与另一条完全相同，也已计入：请核对文件是否重复导出
          </Notice>
        )}
      </div>
      {rows.length > 0 && (
        <StatRow>
          <StatTile label="导入订单" value={formatLocaleNumber(rows.length)} />
          {tile('已匹配', 'good', 'matched', 'within_tolerance')}
          {tile('差异项', 'warn', 'diff')}
          {tile('预警', 'bad', 'alert')}
          {results.some(({ status }) => status === 'open') && tile('待核对', 'warn', 'open')}
        </StatRow>
      )}
      <Tabs
        label="ERP 同步"
        value={tab}
        onChange={setTab}
        tabs={[
          { id: 'connections', label: `数据源 (${countOn(connections)})` },
          { id: 'rules', label: `对账规则 (${countOn(rules)})` },
          { id: 'results', label: `对账结果 (${results.length})` },
        ]}
      >
        <div className="space-y-3 pt-4">
          {tab === 'connections' && (
            <DataSources
              connections={connections}
              loaded={new Set(batches.map(({ source }) => source))}
              onRemove={orders.removeConnection}
            />
          )}
          {tab === 'rules' && (
            <ReconRules rules={rules} onChange={(next) => saveReconRules(next) && setRules(next)} />
          )}
          {tab === 'results' && (
            <>
              {changed && <Notice tone="warn">{changed}已变更，请重新执行对账</Notice>}
              {run && !changed && run.leftOver.length > 0 && (
                <Notice tone="warn">
                  {results.length === 0
                    ? '导入的订单没有对应的结算单，请核对品牌名称和月份：表头需有「品牌」「日期」「金额」列'
                    : '部分订单没有对应的结算单，未参与对账，请核对品牌名称和月份'}
                  <p className="text-caption text-muted">
                    {run.leftOver.slice(0, NAMED).join('、')}
                    {run.leftOver.length > NAMED && ` 等 ${run.leftOver.length} 组`}
                  </p>
                </Notice>
              )}
              <ReconResults results={results} outdated={Boolean(changed)} />
            </>
          )}
        </div>
      </Tabs>
    </Panel>
  );
}
