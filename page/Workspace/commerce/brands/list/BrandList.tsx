/*
 * Draws the start page of the brand ledger: totals, the ageing of what is owed, and the list of
 * brands. Brands and settlements come from the ledger store, the role from the saved
 * configuration. The role narrows the brands before they reach the table, while the settlements
 * are handed on whole. Opening and adding are left to the parent; the roles dialog is opened and
 * closed here.
 */
import { Plus, ShieldCheck, Store } from 'lucide-react';
import { useState } from 'react';
import { Button } from '#page/ui/actions/Button.tsx';
import { StatRow, StatTile } from '#page/ui/data/StatTile.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { WorkspaceNavStore } from '#page/Workspace/shared/navigation/nav-store.ts';
import { wholeYuan } from '../../ledger/money.ts';
import { useBrandLedger } from '../../ledger/store.ts';
import { paidOf } from '../../ledger/totals.ts';
import {
  canAccessBrand,
  currentBrandRole,
  hasBrandPermission,
  loadRbacConfig,
} from '../../ledger/permissions.ts';
import { RolesDialog } from '../roles/RolesDialog.tsx';
import { BrandTable } from './BrandTable.tsx';
import { ReceivableAgingCard } from './ReceivableAgingCard.tsx';

interface BrandListProps {
  onOpen: (brandId: string) => void;
  onAdd: () => void;
}

/** The totals are those of the whole ledger; only the list goes by the role. */
export function BrandList({ onOpen, onAdd }: BrandListProps) {
  const { brands, settlements, getTotalGMV, getTotalReceivable } = useBrandLedger();
  const [rolesOpen, setRolesOpen] = useState(false);
  // Read on each render and not held in state, so the render that follows closing the dialog picks
  // up what was saved in it.
  const config = loadRbacConfig();
  const visible = brands.filter(({ id }) => canAccessBrand(id, config));
  // Governs both ways to add a brand, the button above the list and the one in the empty state.
  const mayAdd = hasBrandPermission('brand:create');
  // Kept in a variable because the tile needs it twice, for its text and for its tone.
  const receivable = getTotalReceivable();

  // The role button stands outside the permission check, so someone whose role cannot add brands
  // can still open the dialog and switch.
  const buttons = (
    <>
      <Button
        look="quiet"
        size="small"
        icon={ShieldCheck}
        title="角色与权限"
        onClick={() => setRolesOpen(true)}
      >
        {currentBrandRole(config).name}
      </Button>
      {mayAdd && (
        <Button look="primary" size="small" icon={Plus} onClick={onAdd}>
          添加品牌
        </Button>
      )}
    </>
  );
  // The first tile counts active brands against all of them, so 3 active out of 5 reads 3/5 even
  // if the role shows fewer. The list has three cases, and their order matters: visible brands
  // give the table; brands in the ledger but none visible, say 5 and 0, give the hint to assign
  // some; only an empty ledger gives the invitation to add the first. Testing visible alone would
  // tell a user with unassigned brands that there is no data.
  return (
    <Panel>
      <StatRow>
        <StatTile
          label="管理品牌"
          value={brands.filter(({ status }) => status === 'active').length}
          suffix={`/${brands.length}`}
        />
        <StatTile label="累计 GMV" value={wholeYuan(getTotalGMV())} />
        <StatTile
          label="应收佣金"
          value={wholeYuan(receivable)}
          tone={receivable > 0 ? 'warn' : 'neutral'}
        />
        <StatTile label="已收佣金" value={wholeYuan(paidOf(settlements))} />
      </StatRow>
      <ReceivableAgingCard settlements={settlements} />
      <Section title="品牌列表" aside={buttons}>
        <Card flush>
          {visible.length > 0 ? (
            <BrandTable brands={visible} settlements={settlements} onOpen={onOpen} />
          ) : brands.length > 0 ? (
            <EmptyState
              icon={Store}
              title="没有分配给您的品牌"
              text="在「角色与权限」中勾选由您负责的品牌"
            >
              <Button onClick={() => setRolesOpen(true)}>分配品牌</Button>
            </EmptyState>
          ) : (
            <EmptyState
              icon={Store}
              title="还没有品牌数据"
              text="添加第一个品牌客户，开始跟踪佣金和结算"
            >
              {mayAdd && <Button onClick={onAdd}>手动添加</Button>}
              <div className="flex basis-full justify-center">
                <Button
                  look="quiet"
                  size="small"
                  onClick={() => addToast('暂不支持从 CSV 导入品牌，请手动添加')}
                >
                  从 CSV 导入品牌
                </Button>
                <Button
                  look="quiet"
                  size="small"
                  onClick={() => WorkspaceNavStore.getState().setActiveTab('erp-sync')}
                >
                  从 ERP 同步
                </Button>
              </div>
            </EmptyState>
          )}
        </Card>
      </Section>
      {rolesOpen && <RolesDialog onClose={() => setRolesOpen(false)} />}
    </Panel>
  );
}
