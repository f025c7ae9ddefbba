/*
 * Collects a company's market layer, report year and notable events, and shows the filing
 * deadline, the audit requirement and a written guide for its annual report. `ServiceForm` does
 * the sending and keeps the answer; only the fields and the layout are given here.
 */
import { Notice } from '#page/ui/states/Notice.tsx';
import { TextBlock } from './answers.tsx';
import { guideAnnualReport } from './api.ts';
import { COMPANY_NAME, type FieldGroup } from './form/fields.ts';
import { ServiceForm } from './form/ServiceForm.tsx';

/**
 * The first option is the form's starting choice, so reordering these changes the default.
 */
const LAYERS = [
  { value: 'basic', label: '基础层' },
  { value: 'innovation', label: '创新层' },
  { value: 'bse', label: '北交所' },
];

/**
 * A cleared year is sent as null, while the optional texts are sent even when empty.
 */
const GROUPS: FieldGroup[] = [
  {
    fields: [
      COMPANY_NAME,
      { key: 'layer', label: '挂牌层次', kind: 'choice', options: LAYERS },
      { key: 'fiscal_year', label: '报告年度', kind: 'year', initial: 2025 },
      { key: 'industry', label: '行业（可选）', kind: 'text', hint: '例：软件开发' },
      {
        key: 'special_events',
        label: '本年重大事项（可选）',
        kind: 'lines',
        hint: '例：完成 A 轮定增 5,000 万元、收购子公司...',
      },
    ],
  },
];

export const NeeqAnnualReportGuide = () => (
  <ServiceForm action="生成年报编制指引" groups={GROUPS} send={guideAnnualReport}>
    {({ deadline, audit_requirement, guide }) => (
      <>
        <Notice tone="info">{`披露截止：${deadline || '—'} · 审计要求：${audit_requirement || '—'}`}</Notice>
        <TextBlock text={guide} />
      </>
    )}
  </ServiceForm>
);
