/*
 * Lets the user set a name, choose a role and, for roles limited to assigned brands, tick those
 * brands. One configuration object feeds all fields, and every edit passes through change, which
 * saves it and then updates the screen. The details of a role unfold inside its own card.
 */
import { ChevronDown, ChevronUp } from 'lucide-react';
import { useState } from 'react';
import { Button } from '#page/ui/actions/Button.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { Checkbox } from '#page/ui/fields/Checkbox.tsx';
import { RadioCards } from '#page/ui/fields/RadioCards.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { Dialog } from '#page/ui/overlays/Dialog.tsx';
import { useBrandLedger } from '../../ledger/store.ts';
import {
  currentBrandRole,
  loadRbacConfig,
  saveRbacConfig,
  type RbacConfig,
} from '../../ledger/permissions.ts';
import { RoleDetails } from './RoleDetails.tsx';
import { brandRbacRoles } from '../../ledger/roles.ts';

/** Every edit is saved at once. */
export function RolesDialog({ onClose }: { onClose: () => void }) {
  // Passing the function itself makes React load the configuration once, when the dialog opens.
  const [config, setConfig] = useState(loadRbacConfig);
  // Holds a single role id, so opening one role's details closes those of another.
  const [opened, setOpened] = useState<string>();
  const current = currentBrandRole(config);

  // The state follows only if saving succeeded; otherwise the fields keep showing the last saved
  // values. Each call starts from the configuration of this render, so values that change together
  // belong in one patch.
  const change = (patch: Partial<RbacConfig>) => {
    const next = { ...config, ...patch };
    if (saveRbacConfig(next)) setConfig(next);
  };

  // Unfolding is separate from choosing: the arrow touches only the opened id, and a second click
  // on it clears that id again.
  const options = brandRbacRoles.map((role) => {
    const open = opened === role.id;
    return {
      value: role.id,
      label: role.name,
      note: role.description,
      aside: (
        <>
          <span className="text-caption text-muted">{role.permissions.length} 权限</span>
          <IconButton
            size="small"
            icon={open ? ChevronUp : ChevronDown}
            label={`${role.name}的权限`}
            aria-expanded={open}
            onClick={() => setOpened(open ? undefined : role.id)}
          />
        </>
      ),
      details: open && <RoleDetails role={role} />,
    };
  });

  // The selected card is the role that currentBrandRole finds, so the cards and the brand section
  // below agree. Switching to a role with another scope hides the assigned brands but leaves their
  // ids in the configuration, and they are ticked again on switching back.
  return (
    <Dialog title="角色与权限" onClose={onClose} actions={<Button onClick={onClose}>关闭</Button>}>
      <div className="space-y-3">
        <p className="text-muted">
          角色只用来整理本机的界面，任何人都可以更改，不限制访问，也不保护数据。
        </p>
        <TextField
          label="用户名称"
          value={config.userName}
          onChange={(userName) => change({ userName })}
        />
        <div>
          <p aria-hidden className="mb-1 text-caption text-muted">
            选择角色
          </p>
          <RadioCards
            label="选择角色"
            value={current.id}
            onChange={(currentRole) => change({ currentRole })}
            options={options}
          />
        </div>
        {current.brandScope === 'assigned' && (
          <AssignedBrands
            ids={config.assignedBrandIds}
            onChange={(assignedBrandIds) => change({ assignedBrandIds })}
          />
        )}
      </div>
    </Dialog>
  );
}

/**
 * Holds no state: ticking passes up a new array with the id at its end, unticking one without it.
 * The array received is never altered, as it belongs to the configuration.
 */
function AssignedBrands({ ids, onChange }: { ids: string[]; onChange: (ids: string[]) => void }) {
  const { brands } = useBrandLedger();
  return (
    <Section title={`分配品牌（${ids.length}/${brands.length}）`}>
      {brands.length === 0 && <p className="text-muted">暂无品牌，请先在品牌台账中创建</p>}
      {brands.map(({ id, name, platforms }) => (
        <div key={id}>
          <Checkbox
            checked={ids.includes(id)}
            onChange={(on) => onChange(on ? [...ids, id] : ids.filter((other) => other !== id))}
          >
            {name}
            <span className="text-caption text-muted">{platforms.join(', ')}</span>
          </Checkbox>
        </div>
      ))}
    </Section>
  );
}
