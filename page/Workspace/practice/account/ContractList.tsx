import { FileSignature } from 'lucide-react';
import { GrowingList } from '#page/ui/data/GrowingList.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { AccountRow } from './AccountRow.tsx';
import type { AccountContract } from './api.ts';

export function ContractList({ contracts }: { contracts: AccountContract[] }) {
  if (contracts.length === 0)
    return <EmptyState icon={FileSignature} title="暂无合同" text="合同签约后将在此显示" />;
  return (
    <Card flush>
      <ul className="divide-y divide-line">
        <GrowingList items={contracts}>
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
        </GrowingList>
      </ul>
    </Card>
  );
}
