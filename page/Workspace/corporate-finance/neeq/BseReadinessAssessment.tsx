/*
 * Asks for a company's figures and shows how ready it is to move to the Beijing Stock Exchange.
 * `GROUPS` describes the fields, `ServiceForm` collects and sends them through
 * `assessBseReadiness`, and the function given as its child lays out the answer: a headline with
 * the open issues, the standards one by one, then the action plan.
 */
import type { Tone } from '#page/ui/look/tone.ts';
import { Notice } from '#page/ui/states/Notice.tsx';
import { Condition } from '../shared/Condition.tsx';
import { Issues, Standards, TextBlock } from './answers.tsx';
import { assessBseReadiness } from './api.ts';
import { checks, COMPANY_NAME, financialFields, type FieldGroup } from './form/fields.ts';
import { ServiceForm } from './form/ServiceForm.tsx';

/**
 * Each `key` is also the field's name in the request body, so renaming one changes what the
 * service receives.
 */
const GROUPS: FieldGroup[] = [
  {
    fields: [
      COMPANY_NAME,
      { key: 'months_in_innovation_layer', label: '创新层挂牌月数', kind: 'integer', initial: 0 },
      { key: 'avg_market_cap_wan', label: '近期日均市值（万元）', kind: 'decimal' },
    ],
  },
  { fields: financialFields('营收', '（万元）') },
  {
    fields: checks({
      is_zhuangjingtexin: '专精特新认定',
      has_internal_control_report: '已出具内控评价报告',
      major_violations: '存在重大违规',
    }),
  },
];

type BseReadinessResult = Awaited<ReturnType<typeof assessBseReadiness>>;

/**
 * The order of the cases matters: an answer with both flags set must get the first headline, since
 * the second says that preconditions are still open.
 */
function gradeOf(result: BseReadinessResult): [Tone, string] {
  if (result.overall_ready) return ['good', '具备北交所上市申报条件'];
  if (result.any_standard_met) return ['info', '财务标准已满足，前置条件待完善'];
  // `??` keeps a gap of 0 as "0"; only a missing one becomes a dash.
  return ['warn', `尚不具备条件，预计差距约 ${result.estimated_gap_months ?? '—'} 个月`];
}

export const BseReadinessAssessment = () => (
  <ServiceForm action="评估北交所转板准备度" groups={GROUPS} send={assessBseReadiness}>
    {(result) => {
      const [tone, headline] = gradeOf(result);
      return (
        <>
          <Notice tone={tone}>
            <p className="font-strong">{headline}</p>
            <Issues issues={result.base_condition_issues} />
          </Notice>
          <Standards title="四套财务标准">
            {result.standard_results.map(({ standard_name, met, gap_description }, index) => (
              <Condition
                key={index}
                met={met}
                name={standard_name}
                detail={!met && gap_description}
              />
            ))}
          </Standards>
          <TextBlock title="AI 行动计划" text={result.ai_action_plan} />
        </>
      );
    }}
  </ServiceForm>
);
