/*
 * Scores a company against the standards for the innovation layer, whether it wants to enter or to
 * stay. The answers' `details` have no fixed shape, so `detailLine` turns whatever entries come
 * into one line of text, using `writeValue` for each value. That line is shown only under
 * standards that aren't met.
 */
import { Notice } from '#page/ui/states/Notice.tsx';
import { Condition } from '../shared/Condition.tsx';
import { Standards, TextBlock } from './answers.tsx';
import { scoreInnovation } from './api.ts';
import { COMPANY_NAME, financialFields, type FieldGroup } from './form/fields.ts';
import { ServiceForm } from './form/ServiceForm.tsx';

/**
 * `basic` comes first and is thus the starting choice.
 */
const LAYERS = [
  { value: 'basic', label: '基础层' },
  { value: 'innovation', label: '创新层（评估维持条件）' },
];

/**
 * The market value is `optional`, so an empty one is left out of the body, whereas an empty
 * `decimal` goes out as 0. The service can thus tell "not given" from zero.
 */
const GROUPS: FieldGroup[] = [
  {
    fields: [
      COMPANY_NAME,
      { key: 'current_layer', label: '当前层次', kind: 'choice', options: LAYERS },
      {
        key: 'avg_market_cap_3m',
        label: '近3月日均市值（万元）',
        kind: 'optional',
        hint: '做市/竞价公司填写',
      },
    ],
  },
  {
    fields: [
      ...financialFields('营业收入', '（万元）'),
      { key: 'registered_capital', label: '股本总额（万元）', kind: 'decimal', hint: '0' },
    ],
  },
];

/**
 * Handles lists by calling itself on each item, so `[true, 3, null]` becomes "是、3、—". Null,
 * undefined and plain objects end as a dash, which avoids text such as "[object Object]".
 */
function writeValue(value: unknown): string {
  if (typeof value === 'boolean') return value ? '是' : '否';
  if (Array.isArray(value)) return value.map(writeValue).join('、');
  return typeof value === 'string' || typeof value === 'number' ? String(value) : '—';
}

/** The company's own figures; what the standard requires is left out. */
const detailLine = (details: Record<string, unknown>) =>
  Object.entries(details)
    .filter(([key]) => !key.startsWith('required'))
    .map(([key, value]) => `${key}: ${writeValue(value)}`)
    .join(' | ');

/**
 * Either flag earns the good notice, because entering and staying are judged apart.
 */
export const NeeqInnovationScore = () => (
  <ServiceForm action="评分创新层资格" groups={GROUPS} send={scoreInnovation}>
    {(result) => (
      <>
        {result.can_enter_innovation || result.can_maintain_innovation ? (
          <Notice tone="good">{`满足创新层条件（${result.eligible_standards.join(', ')}）`}</Notice>
        ) : (
          <Notice tone="warn">暂不满足创新层标准</Notice>
        )}
        <Standards title="三套标准详情">
          {result.standard_checks.map(({ standard_name, eligible, details }, index) => (
            <Condition
              key={index}
              met={eligible}
              name={standard_name}
              detail={!eligible && detailLine(details)}
            />
          ))}
        </Standards>
        <TextBlock title="建议" text={result.recommendation} />
      </>
    )}
  </ServiceForm>
);
