/*
 * Spells out one role: each known permission with a tick or a cross, then its brand scope and
 * tabs. It goes through the full list of permissions and not the role's own, so that what is
 * lacking shows too.
 */
import { Check, X } from 'lucide-react';
import { BRAND_PERMISSION_LABELS, BRAND_PERMISSIONS, type BrandRole } from '../../ledger/roles.ts';

export function RoleDetails({ role }: { role: BrandRole }) {
  // The list fills downwards, nine to a column. Two columns hold 18 permissions, and a nineteenth
  // would start a third.
  return (
    <div className="space-y-2 text-caption">
      <ul className="grid grid-flow-col grid-cols-2 grid-rows-9 gap-y-0.5">
        {BRAND_PERMISSIONS.map((permission) => {
          const held = role.permissions.includes(permission);
          return (
            <li
              key={permission}
              className={`flex items-center gap-1.5 ${held ? '' : 'text-faint'}`}
            >
              {held ? (
                <Check aria-label="有权限" className="size-3.5 text-good" />
              ) : (
                <X aria-label="无权限" className="size-3.5" />
              )}
              {BRAND_PERMISSION_LABELS[permission]}
            </li>
          );
        })}
      </ul>
      <div className="text-muted">
        <p>品牌范围: {role.brandScope === 'all' ? '所有品牌' : '仅分配的品牌'}</p>
        <p>可用 Tab: {role.allowedTabs.join(', ')}</p>
      </div>
    </div>
  );
}
