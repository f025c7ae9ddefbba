import { onTestFinished } from 'vitest';
import { computeSettlementAmounts, termsOf } from './amounts.ts';
import { UNNAMED_FIRM, type Brand, type BrandSettlement } from './records.ts';
import { BrandLedgerStore } from './store.ts';

const stamps = { createdAt: '2024-01-01T00:00:00.000Z', updatedAt: '2024-01-01T00:00:00.000Z' };

/** At 3% and 1% without a fee, unless told otherwise. Its name is its id. */
export const sampleBrand = (name: string, fields: Partial<Brand> = {}): Brand => ({
  id: name,
  name,
  category: '美妆',
  platforms: ['天猫'],
  slaTier: 'standard',
  status: 'active',
  ...termsOf({}),
  ...stamps,
  ...fields,
});

/** A draft at 3% and 1%, which keeps no terms of its own. */
export const sampleSettlement = (
  brandId: string,
  month: string,
  gmv: number,
  fields: Partial<BrandSettlement> = {},
): BrandSettlement => ({
  id: crypto.randomUUID(),
  brandId,
  month,
  gmv,
  status: 'draft',
  ...computeSettlementAmounts(gmv, {}),
  ...stamps,
  ...fields,
});

/** For one test. */
export function fillLedger(brands: Brand[], settlements: BrandSettlement[] = []): void {
  const state = { firm: UNNAMED_FIRM, brands, settlements, activeBrandId: null, changes: [] };
  BrandLedgerStore.setState(state);
  // Whoever signs in opens what is stored.
  localStorage.setItem('kiv-brand-store', JSON.stringify({ version: 1, state }));
  onTestFinished(() => localStorage.clear());
}
