/*
 * Edits the one firm record of the brand ledger in a dialog. What is typed is held under the key
 * 'brands/firm', with the stored firm as its start. Cancelling and a successful save both leave
 * through `close`, which drops the held values before the caller takes the dialog away.
 */
import { useKeptForm } from '#page/session/kept.ts';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { FormDialog } from '#page/ui/overlays/FormDialog.tsx';
import { useBrandLedger } from '../../ledger/store.ts';

/** Entered once, for all statements. */
export function FirmForm({ onClose }: { onClose: () => void }) {
  const { firm, setFirm } = useBrandLedger();
  const { values, field, forget } = useKeptForm('brands/firm', firm);
  const { name, address, taxId } = values;
  const close = () => {
    forget();
    onClose();
  };
  const save = () => {
    const saved = setFirm({ name: name.trim(), address: address.trim(), taxId: taxId.trim() });
    // On a falsy result the dialog stays open and nothing typed is lost.
    if (saved) close();
  };
  return (
    <FormDialog
      title="公司信息"
      text="保存在本机台账中，用于所有结算单"
      action="保存公司信息"
      onSubmit={save}
      onClose={close}
    >
      <TextField label="公司名称" autoFocus {...field('name')} />
      <TextField label="地址" {...field('address')} />
      <TextField label="税号" {...field('taxId')} />
    </FormDialog>
  );
}
