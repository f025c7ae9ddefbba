/*
 * Shows contracts or invoices behind two tabs, with one refresh button for both. The chosen tab
 * decides which query may run, which one the button reloads and which list is drawn. Loading,
 * failure and retry are left to QueryView, so the lists only ever get loaded data.
 */
import { FileSignature, ReceiptText, RefreshCw } from 'lucide-react';
import { useState } from 'react';
import { useQuery } from '#page/service/queries/query.ts';
import { QueryView } from '#page/service/queries/QueryView.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { Tabs } from '#page/ui/actions/Tabs.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { contractsQuery, invoicesQuery } from './api.ts';
import { ContractList } from './ContractList.tsx';
import { InvoiceList } from './InvoiceList.tsx';

/**
 * The ids are literal types, so that the tabs can hand them to setView, which takes just these
 * two.
 */
const VIEWS = [
  { id: 'contracts' as const, label: '合同签约', icon: FileSignature },
  { id: 'invoices' as const, label: '发票记录', icon: ReceiptText },
];

/** The account's contracts and invoices with the service. */
export function AccountPanel() {
  const [view, setView] = useState<'contracts' | 'invoices'>('contracts');
  // Both queries live here, so that a list is kept while the other one is shown.
  const contracts = useQuery({ ...contractsQuery, enabled: view === 'contracts' });
  // Not asked for until its tab is first opened, as the panel starts with the contracts.
  const invoices = useQuery({ ...invoicesQuery, enabled: view === 'invoices' });
  // The button follows the list in sight: it shows as busy only while that one loads, and a click
  // leaves the other alone.
  const { isFetching, refetch } = view === 'contracts' ? contracts : invoices;

  return (
    <Panel width="reading">
      <Tabs
        label="账户"
        tabs={VIEWS}
        value={view}
        onChange={setView}
        aside={
          <IconButton
            icon={RefreshCw}
            label="刷新"
            busy={isFetching}
            onClick={() => void refetch()}
          />
        }
      >
        <div className="pt-4">
          {view === 'contracts' ? (
            <QueryView query={contracts} errorTitle="合同加载失败">
              {(loaded) => <ContractList contracts={loaded} />}
            </QueryView>
          ) : (
            <QueryView query={invoices} errorTitle="发票加载失败">
              {(loaded) => <InvoiceList invoices={loaded} />}
            </QueryView>
          )}
        </div>
      </Tabs>
    </Panel>
  );
}
