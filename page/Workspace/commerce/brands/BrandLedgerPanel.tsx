import { useEffect } from 'react';
import { useKept } from '#page/session/kept.ts';
import { lazily } from '#page/ui/states/lazily.tsx';
import { useBrandLedger } from '../ledger/store.ts';
import { BrandList } from './list/BrandList.tsx';
import { canAccessBrand } from '../ledger/permissions.ts';

// Half of the panel's code: it is fetched once the list stands.
const OpenBrand = lazily(async () => (await import('./detail/OpenBrand.tsx')).OpenBrand);
const BrandForm = lazily(async () => (await import('./BrandForm.tsx')).BrandForm);

type BrandLedgerView = 'list' | 'add' | 'detail';

/** The brands that the firm runs shops for, and what each owes month by month. */
export function BrandLedgerPanel() {
  const { brands, activeBrandId, setActiveBrand } = useBrandLedger();
  const [view, setView] = useKept<BrandLedgerView>('brands/view', 'list');
  useEffect(() => void Promise.allSettled([OpenBrand.preload(), BrandForm.preload()]), []);
  const brand = brands.find(({ id }) => id === activeBrandId && canAccessBrand(id));
  const toList = () => setView('list');
  const open = (id: string) => {
    setActiveBrand(id);
    setView('detail');
  };

  if (view === 'add') return <BrandForm onSaved={toList} onCancel={toList} />;
  if (view === 'detail' && brand) return <OpenBrand brand={brand} onBack={toList} />;
  return <BrandList onOpen={open} onAdd={() => setView('add')} />;
}
