import { FileDown, Printer } from 'lucide-react';
import { useRef, useState } from 'react';
import { Button } from '#page/ui/actions/Button.tsx';
import { Dialog } from '#page/ui/overlays/Dialog.tsx';
import { exportStatementPdf } from './export-pdf.ts';
import './print.css';
import { StatementSheet, type StatementProps } from './StatementSheet.tsx';

export function SettlementStatement({
  onClose,
  ...statement
}: StatementProps & { onClose: () => void }) {
  const sheet = useRef<HTMLDivElement>(null);
  const [exporting, setExporting] = useState(false);

  const exportPdf = async () => {
    if (!sheet.current) return;
    setExporting(true);
    await exportStatementPdf(
      sheet.current,
      `结算单_${statement.brand.name}_${statement.settlement.month}`,
    );
    setExporting(false);
  };

  const actions = (
    <>
      <Button onClick={onClose}>关闭</Button>
      <Button icon={Printer} onClick={() => window.print()}>
        打印
      </Button>
      <Button look="primary" icon={FileDown} busy={exporting} onClick={() => void exportPdf()}>
        {exporting ? '导出中...' : '导出 PDF'}
      </Button>
    </>
  );
  return (
    <Dialog title="结算单预览" width="wide" onClose={onClose} actions={actions}>
      <div ref={sheet} className="paper rounded-control p-10">
        <StatementSheet {...statement} />
      </div>
    </Dialog>
  );
}
