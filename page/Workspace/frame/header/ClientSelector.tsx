import { ChevronDown } from 'lucide-react';
import { useState } from 'react';
import { Button } from '#page/ui/actions/Button.tsx';
import { Menu } from '#page/ui/overlays/Menu.tsx';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';

const ALL = 'default';

/** Samples until the firm's own client list can be read. */
const CLIENTS = ['客户A-某贸易公司', '客户B-某科技公司', '客户C-某餐饮店'];

/** Whose books are on the table. No panel follows the choice yet. */
export function ClientSelector() {
  const [client, setClient] = useState(ALL);
  const nameOf = (id: string) => (id === ALL ? '全部客户' : id);
  return (
    <Menu
      items={[
        ...[ALL, ...CLIENTS].map((id) => ({
          label: nameOf(id),
          checked: id === client,
          onSelect: () => setClient(id),
        })),
        'line',
        { label: '+ 添加客户', onSelect: () => addToast('添加客户尚未开放') },
      ]}
    >
      <Button look="quiet">
        {nameOf(client)}
        <ChevronDown aria-hidden className="size-3.5" />
      </Button>
    </Menu>
  );
}
