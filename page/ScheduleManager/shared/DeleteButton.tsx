import { Trash2 } from 'lucide-react';
import { IconButton } from '#page/ui/actions/IconButton.tsx';

export function DeleteButton({ busy, onDelete }: { busy: boolean; onDelete: () => void }) {
  return <IconButton size="small" icon={Trash2} label="删除" busy={busy} onClick={onDelete} />;
}
