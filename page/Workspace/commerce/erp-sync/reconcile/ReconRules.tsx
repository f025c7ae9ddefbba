/*
 * Lists the reconciliation rules with a switch for each. It keeps no state: a flip goes to the
 * parent as a whole new list, and the change shows once that list comes back as a prop.
 */
import { Badge } from '#page/ui/data/Badge.tsx';
import { Switch } from '#page/ui/fields/Switch.tsx';
import { lookUp } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { hasBrandPermission } from '../../ledger/permissions.ts';
import type { ReconciliationRule } from './rules.ts';

/**
 * Other types, such as "auto_match", have no entry and fall back to "匹配" below.
 */
const KINDS = { tolerance: '容差', alert: '预警' };

interface ReconRulesProps {
  rules: ReconciliationRule[];
  onChange: (rules: ReconciliationRule[]) => void;
}

export function ReconRules({ rules, onChange }: ReconRulesProps) {
  // Without this permission the switches are absent, but the rules stay readable, with disabled
  // ones in a fainter colour.
  const mayManage = hasBrandPermission('erp:manage');
  // Copies the one rule instead of changing it, since the list may be the shared array of
  // defaults.
  const flip = (id: string, enabled: boolean) =>
    onChange(rules.map((rule) => (rule.id === id ? { ...rule, enabled } : rule)));
  return (
    <Card flush>
      <ul className="divide-y divide-line">
        {rules.map(({ id, name, description, enabled, type }) => (
          <li key={id} className="flex items-center gap-3 px-3 py-2">
            {mayManage && <Switch label={name} on={enabled} onChange={(on) => flip(id, on)} />}
            <div className={enabled ? '' : 'text-faint'}>
              <p className="flex items-center gap-2">
                {name}
                <Badge>{lookUp(KINDS, type) ?? '匹配'}</Badge>
              </p>
              <p className={`text-caption ${enabled ? 'text-muted' : ''}`}>{description}</p>
            </div>
          </li>
        ))}
      </ul>
    </Card>
  );
}
