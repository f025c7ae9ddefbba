import { ReceiptText } from 'lucide-react';
import { GrowingList } from '#page/ui/data/GrowingList.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { AccountRow } from './AccountRow.tsx';
import type { AccountInvoice } from './api.ts';

export function InvoiceList({ invoices }: { invoices: AccountInvoice[] }) {
  if (invoices.length === 0)
    return <EmptyState icon={ReceiptText} title="暂无发票" text="付款后系统将自动生成发票" />;
  return (
    <Card flush>
      <ul className="divide-y divide-line">
        <GrowingList items={invoices}>
          {(invoice, index) => (
            <AccountRow
              key={invoice.id || index}
              title={invoice.invoice_no}
              status={invoice.status}
              amount={invoice.amount}
              time={invoice.issued_at}
              link={{ label: '下载 PDF', href: invoice.pdf_url }}
            />
          )}
        </GrowingList>
      </ul>
    </Card>
  );
}
