import { create } from 'zustand';
import { onUserChange } from '#page/session/fresh-start.ts';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { makeLocalId } from '#page/service/local-id.ts';
import { nowIso } from '../../shared/undo/records.ts';
import { addToSoftDeleteTrash } from '../../shared/undo/trash.ts';
import { executeUndoable } from '../../shared/undo/undo-manager.ts';
import { withHistory } from './changes.ts';
import { LARGEST_AMOUNT } from './money.ts';
import type {
  BrandFields,
  BrandSettlement,
  Firm,
  Ledger,
  ReconciliationRecord,
  SettlementFields,
  SettlementStatus,
  Stamped,
} from './records.ts';
import { loadLedger, openLedger, saveLedger } from './stored-ledger.ts';
import { gmvOf, indexBy, profitAndLoss, receivableOf, type BrandPnL } from './totals.ts';

/** What answers false has changed nothing, and the user has been told why. */
interface BrandLedger extends Ledger {
  addBrand: (fields: BrandFields) => boolean;
  updateBrand: (id: string, patch: Partial<BrandFields>) => boolean;
  /** Can be undone. The brand's settlements stay, and go on counting. */
  removeBrand: (id: string) => void;
  setActiveBrand: (id: string | null) => void;
  addSettlement: (fields: SettlementFields) => boolean;
  updateSettlementStatus: (id: string, status: SettlementStatus) => boolean;
  setReconciliation: (id: string, record: ReconciliationRecord) => boolean;
  setFirm: (firm: Firm) => boolean;

  getBrandSettlements: (brandId: string) => BrandSettlement[];
  getTotalReceivable: () => number;
  getTotalGMV: () => number;
  getBrandPnL: (brandId: string) => BrandPnL | null;
  getAllBrandPnL: () => BrandPnL[];
}

function stamped<Fields>(fields: Fields): Fields & Stamped {
  const now = nowIso();
  return { ...fields, id: makeLocalId(), createdAt: now, updatedAt: now };
}

const patched = <Item extends Stamped>(items: Item[], id: string, patch: Partial<NoInfer<Item>>) =>
  items.map((item) => (item.id === id ? { ...item, ...patch, updatedAt: nowIso() } : item));

/** What is no finite number would be stored as null, and make the whole ledger unreadable. */
function inRange(fields: object): boolean {
  const sound = Object.values(fields).every(
    (value) => typeof value !== 'number' || Math.abs(value) <= LARGEST_AMOUNT,
  );
  if (!sound) addToast('数值超出范围，未能保存', 'error');
  return sound;
}

const opened = await openLedger();

/** The book of the signed-in account on this computer; nothing of it goes to the service. */
export const BrandLedgerStore = create<BrandLedger>()((set, get) => {
  /** An entry shows only once it is stored. */
  function commit(change: Partial<Ledger>): boolean {
    const whole = withHistory(get(), change);
    const saved = saveLedger({ ...get(), ...whole });
    if (saved) set(whole);
    return saved;
  }

  /** Opening a brand, removing it and bringing it back also work while the storage is full. */
  function apply(change: Partial<Ledger>): void {
    set(withHistory(get(), change));
    saveLedger(get());
  }

  const brandWith = (id: string) => get().brands.find((brand) => brand.id === id);

  return {
    ...opened,

    addBrand: (fields) => inRange(fields) && commit({ brands: [...get().brands, stamped(fields)] }),
    updateBrand: (id, patch) =>
      inRange(patch) && commit({ brands: patched(get().brands, id, patch) }),
    removeBrand(id) {
      const brand = brandWith(id);
      if (!brand) return;
      const now = Date.now();
      let removed = brand;
      executeUndoable({
        id: `delete-brand-${id}-${now}`,
        label: `删除品牌「${brand.name}」`,
        timestamp: now,
        doFn() {
          // It may have been edited between an undo and this redo.
          removed = brandWith(id) ?? removed;
          const { brands, activeBrandId } = get();
          apply({
            brands: brands.filter((other) => other.id !== id),
            activeBrandId: activeBrandId === id ? null : activeBrandId,
          });
          addToSoftDeleteTrash({
            id,
            type: 'brand',
            data: removed,
            deletedAt: now,
            deletedBy: 'user',
          });
        },
        undoFn: () => apply({ brands: [...get().brands, removed] }),
      });
    },
    setActiveBrand: (activeBrandId) => apply({ activeBrandId }),
    addSettlement: (fields) =>
      inRange(fields) && commit({ settlements: [...get().settlements, stamped(fields)] }),
    updateSettlementStatus: (id, status) =>
      commit({ settlements: patched(get().settlements, id, { status }) }),
    setReconciliation: (id, reconciliation) =>
      inRange(reconciliation) &&
      commit({ settlements: patched(get().settlements, id, { reconciliation }) }),
    setFirm: (firm) => commit({ firm }),

    getBrandSettlements: (id) => get().settlements.filter(({ brandId }) => brandId === id),
    getTotalReceivable: () => receivableOf(get().settlements),
    getTotalGMV: () => gmvOf(get().settlements),
    getBrandPnL(id) {
      const brand = brandWith(id);
      return brand ? profitAndLoss(brand, get().getBrandSettlements(id)) : null;
    },
    getAllBrandPnL() {
      const ofBrand = indexBy(get().settlements, 'brandId');
      return get().brands.map((brand) => profitAndLoss(brand, ofBrand(brand.id)));
    },
  };
});

onUserChange(() => {
  BrandLedgerStore.setState(loadLedger());
  void openLedger().then((ledger) => BrandLedgerStore.setState(ledger));
});

/** The ledger for a component, which is drawn again after every change. */
export const useBrandLedger = (): BrandLedger => BrandLedgerStore();
