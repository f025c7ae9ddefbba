/*
 * Turns a list of contracts into rows under the label 合同, with an empty state when there are none.
 * RowList calls the child function for a contract and its index, and AccountRow draws the result.
 */
import { FileSignature } from 'lucide-react';
import { RowList } from '#page/ui/data/RowList.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { AccountRow } from './AccountRow.tsx';
import type { AccountContract } from './api.ts';

/**
 * A signing link is handed over only while the status is "sent". A contract without an ID takes
 * its index as key.
 */
export function ContractList({ contracts }: { contracts: AccountContract[] }) {
  return (
    <RowList
      label="合同"
      items={contracts}
      empty={<EmptyState icon={FileSignature} title="暂无合同" text="合同签约后将在此显示" />}
    >
      {(contract, index) => (
        <AccountRow
          key={contract.id || index}
          title={contract.contract_no}
          status={contract.status}
          customer={contract.customer_name}
          amount={contract.total_amount}
          time={contract.created_at}
          link={{
            label: '前往签约',
            href: contract.status === 'sent' ? contract.sign_url : undefined,
          }}
        />
      )}
    </RowList>
  );
}
