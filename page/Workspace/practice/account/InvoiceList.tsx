/*
 * Turns a list of invoices into AccountRow entries inside a RowList, which is also given the empty
 * state to show.
 */
import { ReceiptText } from 'lucide-react';
import { RowList } from '#page/ui/data/RowList.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { AccountRow } from './AccountRow.tsx';
import type { AccountInvoice } from './api.ts';

/**
 * Unlike a contract, the PDF link doesn't depend on the status: whatever pdf_url holds is passed
 * on, undefined included.
 */
export function InvoiceList({ invoices }: { invoices: AccountInvoice[] }) {
  return (
    <RowList
      label="发票"
      items={invoices}
      empty={<EmptyState icon={ReceiptText} title="暂无发票" text="付款后系统将自动生成发票" />}
    >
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
    </RowList>
  );
}
