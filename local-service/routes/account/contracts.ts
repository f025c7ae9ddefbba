/*
 * Answers with example contracts and invoices held in constants: as lists for an account that is
 * signed in, and as a page or PDF behind the links in those lists. The links take their host from
 * the request, and the id in them is looked up again in the same constants.
 */
import { hoursAgo } from '#local-service/core/records.ts';
import { pdfFile } from '#local-service/files/download.ts';
import { HttpError, publicRoutes, routes, type PublicRequest } from '#local-service/http/routes.ts';
import { html, page } from '#local-service/web/html.ts';

// Nothing in the program changes these, so all accounts see the same examples.

const contracts = [
  { id: 'c-3', contract_no: 'HT-DEMO-0003', status: 'sent', total_amount: 36_000, days: 2 },
  { id: 'c-2', contract_no: 'HT-DEMO-0002', status: 'active', total_amount: 25_600, days: 351 },
  { id: 'c-1', contract_no: 'HT-DEMO-0001', status: 'expired', total_amount: 9800, days: 716 },
];

/**
 * `days` is an age, turned into a time at each request and left out of the answer. So the examples
 * stay equally recent: 0.2 days is 4.8 hours ago.
 */
const invoices = [
  { id: 'i-3', invoice_no: 'FP-DEMO-0003', status: 'issued', amount: 12_800, days: 0.2 },
  { id: 'i-2', invoice_no: 'FP-DEMO-0002', status: 'paid', amount: 12_800, days: 340 },
  { id: 'i-1', invoice_no: 'FP-DEMO-0001', status: 'paid', amount: 9800, days: 710 },
];

/**
 * The `Host` header carries the name and port the client used, so the links lead back to this
 * service on whatever port it runs.
 */
const originOf = ({ req }: PublicRequest) => `http://${req.headers.host}`;

/** The account's contracts with the service, and their invoices. */
const listRoutes = routes({
  'GET /api/v1/account/contracts': (request) => ({
    contracts: contracts.map(({ days, ...contract }) => ({
      ...contract,
      customer_name: '示例制造有限公司（演示）',
      created_at: hoursAgo(days * 24),
      sign_url: `${originOf(request)}/contracts/${contract.id}/sign`,
    })),
  }),
  'GET /api/v1/account/invoices': (request) => ({
    invoices: invoices.map(({ days, ...invoice }) => ({
      ...invoice,
      issued_at: hoursAgo(days * 24),
      pdf_url: `${originOf(request)}/invoices/${invoice.id}/pdf`,
    })),
  }),
});

/** Opened in the system's browser, which has no token. */
const linkRoutes = publicRoutes({
  'GET /contracts/{id}/sign': ({ path }) => {
    // The id must be one from the contract list; an invoice's id finds nothing here.
    const contract = contracts.find(({ id }) => id === path.id);
    if (!contract) throw new HttpError(404, '合同不存在');
    return page(
      '合同签约',
      html`<h1>合同 ${contract.contract_no}</h1>
        <p>这是一份演示合同，无需签署。</p>`,
    );
  },
  'GET /invoices/{id}/pdf': ({ path }) => {
    const invoice = invoices.find(({ id }) => id === path.id);
    if (!invoice) throw new HttpError(404, '发票不存在');
    // `toFixed(2)` gives 12800.00, without a comma between the thousands. The invoice number also
    // serves as the first argument, beside the text that makes up the page.
    const { invoice_no, amount } = invoice;
    return pdfFile(
      invoice_no,
      `# 发票 ${invoice_no}\n\n- 金额：¥${amount.toFixed(2)}\n- 演示文件，不作报销凭证`,
    );
  },
});

/**
 * Joining the groups doesn't change who may call them: the sign-in check was wrapped into each
 * handler by `routes`, and `publicRoutes` adds none.
 */
export const contractRoutes = [...listRoutes, ...linkRoutes];
