/*
 * Shows the sales, owed commission and received commission of one brand or of the whole ledger.
 * The choice lives in the ledger store, not in this component, so changing it here changes it for
 * every reader of the store. The three amounts are summed from the same list of settlements on
 * each render; only the first tile switches between a brand's status and a count of active brands.
 */
import { StatRow, StatTile } from '#page/ui/data/StatTile.tsx';
import { SelectField } from '#page/ui/fields/SelectField.tsx';
import { formatWan, formatYuan, lookUp } from '#page/ui/format/index.ts';
import { Section } from '#page/ui/layout/Section.tsx';
import { BRAND_STATUS } from '../ledger/statuses.ts';
import { useBrandLedger } from '../ledger/store.ts';
import { gmvOf, paidOf, receivableOf } from '../ledger/totals.ts';

/**
 * From 10,000 up the amount is given in 万: 200,000 reads ¥20.0万, while 4,000 stays ¥4,000.
 */
const short = (amount: number) => (amount >= 10_000 ? `¥${formatWan(amount)}` : formatYuan(amount));

/** The ledger in four figures. The brand chosen here is also the ledger's open brand. */
export function BrandOverview() {
  const ledger = useBrandLedger();
  const { brands, activeBrandId, setActiveBrand } = ledger;
  if (brands.length === 0) return null;
  // An open brand that is no longer in the list finds nothing, and the tiles fall back to the
  // whole ledger.
  const brand = brands.find(({ id }) => id === activeBrandId);
  // The whole ledger includes settlements whose brand is gone.
  const settlements = brand ? ledger.getBrandSettlements(brand.id) : ledger.settlements;
  const receivable = receivableOf(settlements);

  const filter = (
    <div className="w-40">
      <SelectField
        label="品牌"
        labelHidden
        value={brand?.id ?? ''}
        onChange={(id) => setActiveBrand(id || null)}
        options={[
          { value: '', label: '全部品牌' },
          ...brands.map(({ id, name }) => ({ value: id, label: name })),
        ]}
      />
    </div>
  );
  return (
    <Section title={brand ? `${brand.name} 经营概览` : '品牌经营概览'} aside={filter}>
      <StatRow>
        {brand ? (
          <StatTile
            emoji="🏪"
            label="状态"
            value={lookUp(BRAND_STATUS, brand.status)?.label ?? brand.status}
          />
        ) : (
          <StatTile
            emoji="🏪"
            label="管理品牌"
            value={brands.filter(({ status }) => status === 'active').length}
            suffix={`/${brands.length}`}
          />
        )}
        <StatTile emoji="📈" label="累计 GMV" value={short(gmvOf(settlements))} />
        <StatTile
          emoji="⏳"
          label="应收佣金"
          value={short(receivable)}
          tone={receivable > 0 ? 'warn' : 'neutral'}
        />
        <StatTile emoji="✅" label="已收佣金" value={short(paidOf(settlements))} />
      </StatRow>
    </Section>
  );
}
