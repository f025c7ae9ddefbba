import { ChevronDown } from 'lucide-react';
import { useState } from 'react';
import { Button } from '#page/ui/actions/Button.tsx';
import { ListBox } from '#page/ui/overlays/ListBox.tsx';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';

/** Samples until the firm's own client list can be read. */
const CLIENTS = [
  { id: 'default', label: '全部客户' },
  { id: 'a', label: '客户A-某贸易公司' },
  { id: 'b', label: '客户B-某科技公司' },
  { id: 'c', label: '客户C-某餐饮店' },
];
const ADD = { id: 'add', label: '+ 添加客户', apart: true };

/** Whose books are on the table. No panel follows the choice yet. */
export function ClientSelector() {
  const [client, setClient] = useState('default');
  return (
    <ListBox
      label="客户"
      options={[...CLIENTS, ADD]}
      value={client}
      onChange={(id) => (id === ADD.id ? addToast('添加客户尚未开放') : setClient(id))}
    >
      <Button look="quiet">
        {CLIENTS.find(({ id }) => id === client)?.label}
        <ChevronDown aria-hidden className="size-3.5" />
      </Button>
    </ListBox>
  );
}
