/*
 * Checks whether a company meets the conditions for a first quotation. The form's fields go
 * through `ServiceForm` to `assessListing`, and the answer is shown as a summary, the problems
 * with the company itself, the financial conditions and the suggested remedies. Fields start with
 * typical figures where `initial` is given, so a form that is sent untouched apart from the name
 * still carries them.
 */
import { Section } from '#page/ui/layout/Section.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import { Condition } from '../shared/Condition.tsx';
import { Issues, Standards, TextBlock } from './answers.tsx';
import { assessListing } from './api.ts';
import { checks, COMPANY_NAME, financialFields, type FieldGroup } from './form/fields.ts';
import { ServiceForm } from './form/ServiceForm.tsx';

/**
 * The spread keeps the shared field's key and its `required` mark and changes only the hint;
 * `ServiceForm` looks the name up under that key.
 */
const GROUPS: FieldGroup[] = [
  { fields: [{ ...COMPANY_NAME, hint: '例：XX 科技股份有限公司' }] },
  {
    fields: [
      { key: 'operating_years', label: '持续经营年数', kind: 'decimal', initial: 3, step: 0.5 },
      { key: 'registered_capital', label: '注册资本（万元）', kind: 'decimal', initial: 500 },
      { key: 'shareholder_count', label: '股东人数', kind: 'integer', initial: 50 },
    ],
  },
  { heading: '财务数据（万元）', fields: financialFields('营业收入') },
  {
    fields: [
      ...checks({
        is_joint_stock: '已完成股份制改造',
        has_qualified_auditor: '已委托证券资格会计师所',
        has_basic_governance: '已建立三会一层',
        has_major_violation: '存在重大违法违规（风险项）',
      }),
      {
        key: 'extra_context',
        label: '其他背景说明（可选）',
        kind: 'long-text',
        hint: '例：已取得高新企业认定、正在申请专精特新...',
      },
    ],
  },
];

/**
 * The notice is good only when a financial condition and the basic eligibility both hold; one
 * alone leaves it a warning. The issues get their section only when there are some, so no empty
 * heading shows. A check's name joins the parts that aren't empty, so "1" and "营收" give "1. 营收",
 * and a lone name has no stray dot.
 */
export const NeeqListingAssessment = () => (
  <ServiceForm action="评估挂牌条件" groups={GROUPS} send={assessListing}>
    {(result) => (
      <>
        <Notice tone={result.any_financial_met && result.basic_eligibility ? 'good' : 'warn'}>
          {result.summary || '服务未给出结论'}
        </Notice>
        {result.basic_issues.length > 0 && (
          <Section title="主体资格问题">
            <Notice tone="bad">
              <Issues issues={result.basic_issues} />
            </Notice>
          </Section>
        )}
        <Standards title="财务条件核查（满足任一即可）">
          {result.financial_checks.map(({ condition_id, condition_name, met, detail }, index) => (
            <Condition
              key={index}
              met={met}
              name={[condition_id, condition_name].filter(Boolean).join('. ')}
              detail={detail}
            />
          ))}
        </Standards>
        <TextBlock title="AI 整改建议" text={result.ai_remediation} />
      </>
    )}
  </ServiceForm>
);
