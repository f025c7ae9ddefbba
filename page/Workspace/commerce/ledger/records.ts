/** Money is in yuan, rates are percentages of the GMV, months are YYYY-MM. */

export type SlaTier = 'standard' | 'premium' | 'vip';
export type BrandStatus = 'active' | 'onboarding' | 'paused' | 'churned';
export type SettlementStatus = 'draft' | 'confirmed' | 'invoiced' | 'paid';

export interface Stamped {
  id: string;
  createdAt: string;
  updatedAt: string;
}

export interface ContractTerms {
  contractRate: number;
  performanceRate: number;
  fixedMonthlyFee: number;
}

export interface BrandFields extends ContractTerms {
  name: string;
  category: string;
  platforms: string[];
  slaTier: SlaTier;
  status: BrandStatus;
  contactPerson?: string;
  contractExpiry?: string;
  monthlyGmvTarget?: number;
}

export type Brand = BrandFields & Stamped;

/** A settlement as the brand owner or the ERP sees it. A stored one may lack figures. */
export interface ReconciliationRecord {
  gmv?: number;
  /** What customers got back of the GMV, by the ERP. The fee doesn't depend on it. */
  refunds?: number;
  commission?: number;
  /** From the fee, as the brand owner has them. */
  deductions?: number;
  finalPayable?: number;
  source: string;
  reconciledAt: string;
}

export interface SettlementAmounts {
  baseServiceFee: number;
  performanceCommission: number;
  /** Before tax. */
  totalAmount: number;
  taxAmount: number;
}

/** It keeps the terms it was made with, so that it still adds up after the contract has changed. */
export interface SettlementFields extends SettlementAmounts, Partial<ContractTerms> {
  /** The brand may have been removed since. */
  brandId: string;
  month: string;
  gmv: number;
  status: SettlementStatus;
  notes?: string;
  reconciliation?: ReconciliationRecord;
}

export type BrandSettlement = SettlementFields & Stamped;

/** Who issues the statements. Each field is empty until it has been entered. */
export interface Firm {
  name: string;
  address: string;
  taxId: string;
}

export const UNNAMED_FIRM: Firm = { name: '', address: '', taxId: '' };

/** One entry of the ledger's history. */
export interface LedgerChange {
  id: string;
  /** "create", "update" or "delete". */
  action: string;
  /** "brand" or "settlement". */
  entityType: string;
  entityId: string;
  /** Whose history it belongs to. */
  brandId: string;
  fieldName: string;
  oldValue?: string | undefined;
  newValue?: string | undefined;
  createdAt: string;
}

export interface Ledger {
  firm: Firm;
  brands: Brand[];
  settlements: BrandSettlement[];
  activeBrandId: string | null;
  /** Newest first. */
  changes: LedgerChange[];
}
