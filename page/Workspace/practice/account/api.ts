/*
 * Describes the contracts and invoices that the account endpoints answer with, and offers a query
 * for each list. The record schemas are the single source: the queries read answers by them and
 * the exported types are inferred from them.
 */
import { queryOptions } from '#page/service/queries/query.ts';
import { requestJson } from '#page/service/requests/request.ts';
import {
  list,
  number,
  oneOf,
  optional,
  record,
  text,
  webAddress,
  type Infer,
} from '#page/service/requests/schema.ts';
import { CONTRACT_STATUS_BADGES } from './statuses.ts';

/**
 * Shared by both records, so a status added to the badge table is accepted in either.
 */
const status = oneOf(CONTRACT_STATUS_BADGES, 'pending');

const contract = record({
  id: text,
  contract_no: text,
  status,
  customer_name: text,
  // A missing amount must not read as ¥0.00.
  total_amount: optional(number),
  created_at: text,
  sign_url: optional(webAddress),
});

const invoice = record({
  id: text,
  invoice_no: text,
  status,
  amount: optional(number),
  issued_at: text,
  pdf_url: optional(webAddress),
});

export type AccountContract = Infer<typeof contract>;
export type AccountInvoice = Infer<typeof invoice>;

export const contractsQuery = queryOptions({
  queryKey: ['account', 'contracts'],
  // Handing on the signal lets a cancelled query abort its request.
  queryFn: ({ signal }) =>
    requestJson('/api/v1/account/contracts', list(contract, 'contracts', 'items'), { signal }),
});

export const invoicesQuery = queryOptions({
  queryKey: ['account', 'invoices'],
  queryFn: ({ signal }) =>
    requestJson('/api/v1/account/invoices', list(invoice, 'invoices', 'items'), { signal }),
});
