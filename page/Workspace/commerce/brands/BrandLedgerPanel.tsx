import { useEffect } from 'react';
import { useKeptView } from '#page/session/kept.ts';
import { lazily } from '#page/ui/states/lazily.tsx';
import { useBrandLedger } from '../ledger/store.ts';
import type { BrandView } from './detail/OpenBrand.tsx';
import { BrandList } from './list/BrandList.tsx';
import { canAccessBrand } from '../ledger/permissions.ts';

// Half of the panel's code: it is fetched once the list stands.
const OpenBrand = lazily(async () => (await import('./detail/OpenBrand.tsx')).OpenBrand);
const BrandForm = lazily(async () => (await import('./BrandForm.tsx')).BrandForm);

/** A form goes on with its own brand, whichever the dashboard has chosen meanwhile. */
type View = { name: 'list' } | { name: 'add' } | (BrandView & { brandId: string });

const isForm = ({ name }: View): boolean => name !== 'list' && name !== 'detail';

/** The brands that the firm runs shops for, and what each owes month by month. */
export function BrandLedgerPanel() {
  const { brands, setActiveBrand } = useBrandLedger();
  const [view, setView] = useKeptView<View>('brands/view', { name: 'list' }, isForm);
  useEffect(() => void Promise.allSettled([OpenBrand.preload(), BrandForm.preload()]), []);
  const toList = () => setView({ name: 'list' });
  const open = (id: string) => {
    setActiveBrand(id);
    setView({ name: 'detail', brandId: id });
  };

  if (view.name === 'add') return <BrandForm onSaved={toList} onCancel={toList} />;
  const brand =
    view.name !== 'list' && brands.find(({ id }) => id === view.brandId && canAccessBrand(id));
  if (brand) {
    const toView = (next: BrandView) => setView({ ...next, brandId: brand.id });
    return <OpenBrand brand={brand} view={view} onView={toView} onBack={toList} />;
  }
  return <BrandList onOpen={open} onAdd={() => setView({ name: 'add' })} />;
}
