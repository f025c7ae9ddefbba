/*
 * Previews a settlement's statement in a wide dialog, from which it can be printed or exported as
 * PDF. The preview is also the source of the export, which reads the sheet's DOM node through a
 * ref. The firm comes from the ledger and not from the caller, so what the firm form saves is what
 * the sheet shows next.
 */
import { Building2, FileDown, Printer } from 'lucide-react';
import { useRef, useState } from 'react';
import { Button } from '#page/ui/actions/Button.tsx';
import { Dialog } from '#page/ui/overlays/Dialog.tsx';
import { useBrandLedger } from '../../ledger/store.ts';
import { exportStatementPdf } from './export-pdf.ts';
import { FirmForm } from './FirmForm.tsx';
import './print.css';
import { StatementSheet, type StatementProps } from './StatementSheet.tsx';

export function SettlementStatement({
  onClose,
  ...statement
}: Omit<StatementProps, 'firm'> & { onClose: () => void }) {
  const { firm } = useBrandLedger();
  const [naming, setNaming] = useState(false);
  const sheet = useRef<HTMLDivElement>(null);
  const [exporting, setExporting] = useState(false);

  const exportPdf = async () => {
    if (!sheet.current) return;
    setExporting(true);
    await exportStatementPdf(
      sheet.current,
      `结算单_${statement.brand.name}_${statement.settlement.month}`,
    );
    // The export answers a failed rendering with the print dialog and a failed save with a toast,
    // so the button is released after those as well.
    setExporting(false);
  };

  const edit = (
    <Button look={firm.name ? 'plain' : 'primary'} icon={Building2} onClick={() => setNaming(true)}>
      {firm.name ? '修改公司信息' : '填写公司信息'}
    </Button>
  );
  // Without a name the letterhead is empty: that comes first.
  const actions = (
    <>
      <Button onClick={onClose}>关闭</Button>
      {firm.name && edit}
      <Button icon={Printer} onClick={() => window.print()}>
        打印
      </Button>
      <Button
        look={firm.name ? 'primary' : 'plain'}
        icon={FileDown}
        busy={exporting}
        onClick={() => void exportPdf()}
      >
        {exporting ? '导出中...' : '导出 PDF'}
      </Button>
      {!firm.name && edit}
    </>
  );
  // The form takes the preview's place while this component stays mounted, so closing it leads
  // back to the statement.
  if (naming) return <FirmForm onClose={() => setNaming(false)} />;
  return (
    <Dialog title="结算单预览" width="wide" onClose={onClose} actions={actions}>
      <div ref={sheet} className="paper rounded-control p-10">
        <StatementSheet {...statement} firm={firm} />
      </div>
    </Dialog>
  );
}
