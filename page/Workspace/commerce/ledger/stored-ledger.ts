import * as z from 'zod/mini';
import { catch as orElse } from 'zod/mini';
import { storedRecord } from '#page/files/stored-record.ts';
import { currentAccount } from '#page/service/sign-in/account.ts';
import { DEFAULT_TERMS } from './amounts.ts';
import { readDiskCopy, writeDiskCopy } from './disk-copy.ts';
import {
  UNNAMED_FIRM,
  type Brand,
  type BrandSettlement,
  type Firm,
  type Ledger,
  type LedgerChange,
  type ReconciliationRecord,
} from './records.ts';

const VERSION = 1;

/** Loose, so that fields which no screen knows are carried along. A field of the type that is missing here doesn't compile. */
const record = <Type>(fields: { [Field in keyof Type]-?: z.ZodMiniType<Type[Field]> }) =>
  z.looseObject(fields) as unknown as z.ZodMiniType<Type>;

/** An earlier version may have stored null for what is missing. */
const withDefault = <Value>(schema: z.ZodMiniType<Value>, missing: Value) =>
  z.pipe(
    z.nullish(schema),
    z.transform((value) => value ?? missing),
  );

const text = (missing = '') => withDefault(z.string(), missing);

/** One of a few words. One that nobody knows is kept, and shows as it is written. */
const word = <Word extends string>(missing?: Word) =>
  (missing === undefined ? z.string() : text(missing)) as unknown as z.ZodMiniType<Word>;

const figure = orElse(z.optional(z.number()), undefined);
const remark = orElse(z.optional(z.string()), undefined);
const stamps = { id: z.string(), createdAt: text(), updatedAt: text() };

const brand = record<Brand>({
  ...stamps,
  name: z.string(),
  category: text(),
  platforms: withDefault(z.array(z.string()), []),
  contractRate: withDefault(z.number(), DEFAULT_TERMS.contractRate),
  performanceRate: withDefault(z.number(), DEFAULT_TERMS.performanceRate),
  fixedMonthlyFee: withDefault(z.number(), DEFAULT_TERMS.fixedMonthlyFee),
  slaTier: word('standard'),
  status: word('onboarding'),
  contactPerson: remark,
  contractExpiry: remark,
  monthlyGmvTarget: figure,
});

const reconciliation = record<ReconciliationRecord>({
  gmv: figure,
  refunds: figure,
  commission: figure,
  deductions: figure,
  finalPayable: figure,
  source: text(),
  reconciledAt: text(),
});

const settlement = record<BrandSettlement>({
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
  status: word(),
  notes: remark,
  reconciliation: withDefault<ReconciliationRecord | undefined>(reconciliation, undefined),
});

const change = record<LedgerChange>({
  id: z.string(),
  action: z.string(),
  entityType: z.string(),
  entityId: z.string(),
  brandId: z.string(),
  fieldName: z.string(),
  oldValue: remark,
  newValue: remark,
  createdAt: z.string(),
});

const firm = record<Firm>({ name: text(), address: text(), taxId: text() });

const envelope = z.object({
  version: z.literal(VERSION),
  /** In milliseconds; each save is later than the one before, whatever the clock does. */
  savedAt: orElse(z.optional(z.number()), undefined),
  state: record<Ledger>({
    firm: orElse(firm, UNNAMED_FIRM),
    brands: z.array(brand),
    settlements: z.array(settlement),
    activeBrandId: orElse(z.nullable(z.string()), null),
    changes: orElse(withDefault(z.array(change), []), []),
  }),
});
type Saved = z.infer<typeof envelope>;

const stored = storedRecord<Saved>({
  key: 'kiv-brand-store',
  name: '品牌台账',
  schema: envelope,
  fallback: () => ({
    version: VERSION,
    state: { firm: UNNAMED_FIRM, brands: [], settlements: [], activeBrandId: null, changes: [] },
  }),
});

export const loadLedger = (): Ledger => stored.read().state;

/** Earlier versions didn't note it: then it is when the newest record changed. */
const savedAt = ({ savedAt: noted, state }: Saved): number =>
  noted ??
  [...state.brands, ...state.settlements].reduce(
    (latest, { updatedAt }) => Math.max(latest, Date.parse(updatedAt) || 0),
    0,
  );

let lastSave = 0;

/** The newer one of local storage, which a crash may have set back, and the copy on the disk. */
export async function openLedger(): Promise<Ledger> {
  const account = currentAccount();
  const found = await readDiskCopy((value) => envelope.parse(value));
  if (account !== currentAccount()) return openLedger();
  // Read now, as something may have been entered meanwhile.
  const here = stored.read();
  const copy = found ?? here;
  const newer = savedAt(copy) > savedAt(here) ? copy : here;
  lastSave = savedAt(newer);
  return newer.state;
}

/** False when the storage refused; the user has then been told. */
export function saveLedger(ledger: Ledger): boolean {
  const { firm: issuer, brands, settlements, activeBrandId, changes } = ledger;
  const time = Math.max(Date.now(), lastSave + 1);
  const saved = {
    version: VERSION,
    savedAt: time,
    state: { firm: issuer, brands, settlements, activeBrandId, changes },
  } satisfies Saved;
  if (!stored.write(saved)) return false;
  lastSave = time;
  void writeDiskCopy(JSON.stringify(saved));
  return true;
}
