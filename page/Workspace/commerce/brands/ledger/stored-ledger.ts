/*
 * Keeps the brand ledger in storage as one record, a version number beside the state. Reading
 * passes through the schemas below, which fill gaps and drop some unusable values; writing wraps
 * the state in the current version again.
 */
import * as z from 'zod/mini';
import { catch as orElse } from 'zod/mini';
import { storedRecord } from '#page/files/stored-record.ts';
import { DEFAULT_TERMS } from './amounts.ts';
import type { Ledger } from './records.ts';

/**
 * The envelope accepts exactly this number, so raising it makes records with the former number
 * fail to parse.
 */
const VERSION = 1;

/**
 * The default covers a missing field only; a value of another type still fails.
 */
const text = (missing = '') => z._default(z.string(), missing);
/**
 * A value of the wrong type, such as "12", becomes undefined here instead of failing the whole
 * ledger.
 */
const figure = orElse(z.optional(z.number()), undefined);
const remark = orElse(z.optional(z.string()), undefined);
const stamps = { id: z.string(), createdAt: text(), updatedAt: text() };

// Loose, so that fields which no screen knows are carried along.
const brand = z.looseObject({
  ...stamps,
  name: z.string(),
  category: text(),
  platforms: z._default(z.array(z.string()), []),
  contractRate: z._default(z.number(), DEFAULT_TERMS.contractRate),
  performanceRate: z._default(z.number(), DEFAULT_TERMS.performanceRate),
  fixedMonthlyFee: z._default(z.number(), DEFAULT_TERMS.fixedMonthlyFee),
  slaTier: text('standard'),
  status: text('onboarding'),
  contactPerson: remark,
});

const reconciliation = z.looseObject({
  gmv: figure,
  commission: figure,
  deductions: figure,
  finalPayable: figure,
  source: text(),
  reconciledAt: text(),
});

/**
 * The plain numbers are required: one settlement without its gmv makes the parse of the entire
 * envelope throw. The terms may be absent.
 */
const settlement = z.looseObject({
  ...stamps,
  brandId: z.string(),
  month: z.string(),
  gmv: z.number(),
  baseServiceFee: z.number(),
  performanceCommission: z.number(),
  totalAmount: z.number(),
  taxAmount: z.number(),
  contractRate: figure,
  performanceRate: figure,
  fixedMonthlyFee: figure,
  status: z.string(),
  notes: remark,
  reconciliation: z.optional(reconciliation),
});

const envelope = z.object({
  version: z.literal(VERSION),
  state: z.object({
    brands: z.array(brand),
    settlements: z.array(settlement),
    activeBrandId: orElse(z.nullable(z.string()), null),
  }),
});

const stored = storedRecord<{ version: number; state: Ledger }>({
  key: 'kiv-brand-store',
  name: '品牌台账',
  schema: { parse: (value) => envelope.parse(value) as { version: number; state: Ledger } },
  // Built anew on each call, so no two callers share the same arrays.
  fallback: () => ({
    version: VERSION,
    state: { brands: [], settlements: [], activeBrandId: null },
  }),
});

export const loadLedger = (): Ledger => stored.read().state;

/** False when the storage refused; the user has then been told. */
export const saveLedger = ({ brands, settlements, activeBrandId }: Ledger): boolean =>
  stored.write({ version: VERSION, state: { brands, settlements, activeBrandId } });
