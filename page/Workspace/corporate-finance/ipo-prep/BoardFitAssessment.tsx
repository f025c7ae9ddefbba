/*
 * Takes a company's key figures, has the service assess them against the listing boards and shows
 * a verdict card per board. FIGURES defines the fields, their starting values and the request, so
 * the three cannot drift apart. bodyOf turns the form values into the request, and the answer is
 * read from assess.data, with the summary above the cards. Conditions come in three kinds, met,
 * unmet and undecided, and the last kind is what keeps a missing figure distinct from a failed
 * one.
 */
import { NumberField, type NumberValue } from '#page/ui/fields/NumberField.tsx';
import { PercentField } from '#page/ui/fields/PercentField.tsx';
import { useKeptForm, useKeptMutation } from '#page/session/kept.ts';
import { Badge } from '#page/ui/data/Badge.tsx';
import { FieldGrid } from '#page/ui/fields/Field.tsx';
import { Form } from '#page/ui/fields/Form.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import { Condition } from '../shared/Condition.tsx';
import { FailureNotice } from '../shared/FailureNotice.tsx';
import { Revealed } from '#page/ui/states/Revealed.tsx';
import { assessBoards, type BoardAssessmentResult } from './api.ts';

/** Left empty, a required figure is sent as 0 and another as unknown. */
const FIGURES = [
  { key: 'net_profit_last_year', label: '最近一年净利润（万元）', required: true },
  { key: 'net_profit_prev_year', label: '前一年净利润（万元）', required: true },
  { key: 'revenue_last_year', label: '最近一年营业收入（万元）', required: true },
  { key: 'net_assets', label: '净资产（万元）', required: true },
  { key: 'total_market_cap_estimate', label: '预计市值（万元）', required: false },
  { key: 'rd_ratio', label: '研发投入占比（%）', required: false },
] as const;

/**
 * Derived from FIGURES, so a figure added there becomes a key here as well.
 */
type Figures = Record<(typeof FIGURES)[number]['key'], NumberValue>;

/**
 * An empty net_assets becomes 0 and an empty rd_ratio becomes null, while a typed 0 stays 0 in
 * both. Null must not turn into 0 here, or an unknown market value would be sent as a value of
 * nothing.
 */
const bodyOf = (figures: Figures) =>
  Object.fromEntries(
    FIGURES.map(({ key, required }) => [
      key,
      figures[key] === '' ? (required ? 0 : null) : figures[key],
    ]),
  );

export function BoardFitAssessment({ onBack }: { onBack: () => void }) {
  const { values, field } = useKeptForm(
    'ipo/boards',
    Object.fromEntries(FIGURES.map(({ key }) => [key, ''])) as Figures,
  );
  // Nothing is forgotten or reloaded on success, so the figures stay in the form and can be
  // changed for another assessment.
  const assess = useKeptMutation('ipo/boards', { mutationFn: assessBoards, showsError: true });
  return (
    <Panel width="reading">
      <PageHeader
        title="上市板块适配性评估"
        note="输入企业财务指标，自动匹配主板/创业板/科创板/北交所上市条件"
        back={{ label: '← 项目列表', onClick: onBack }}
      />
      <div className="max-w-form">
        <Form
          action="开始评估"
          busy={assess.isPending}
          onSubmit={() => assess.mutate(bodyOf(values))}
        >
          <FieldGrid>
            {FIGURES.map(({ key, ...frame }) => {
              // The ratio is the one percentage among the figures. The frame spread below carries
              // label and required.
              const Figure = key === 'rd_ratio' ? PercentField : NumberField;
              return <Figure key={key} placeholder="0" {...frame} {...field(key)} />;
            })}
          </FieldGrid>
          <FailureNotice error={assess.error} />
        </Form>
      </div>
      {assess.data && (
        <Revealed>
          <Notice tone="info">{assess.data.summary || '服务未给出结论'}</Notice>
          <div className="grid grid-cols-2 gap-4">
            {assess.data.results.map((board, index) => (
              <BoardVerdict key={index} board={board} />
            ))}
          </div>
        </Revealed>
      )}
    </Panel>
  );
}

type Board = BoardAssessmentResult['results'][number];

/**
 * Missing data is named as the reason just when nothing has failed: no unmet and two undecided
 * conditions give 有数据未填写, but one unmet and two undecided give ✗ 暂不符合. A board that is not
 * eligible and lists neither kind also gets ✗.
 */
function verdictOf({ eligible, unmet_conditions, undecided_conditions }: Board): string {
  if (eligible) return '✓ 符合条件';
  return unmet_conditions.length === 0 && undecided_conditions.length > 0
    ? '有数据未填写'
    : '✗ 暂不符合';
}

/**
 * Lists met conditions first, then unmet, then undecided. Passing undefined as met marks the third
 * state, which false would merge with the unmet ones.
 */
function BoardVerdict({ board }: { board: Board }) {
  return (
    <div className={`grid rounded-panel ${board.eligible ? 'ring ring-good/60' : ''}`}>
      <Card>
        <div className="mb-2 flex items-center justify-between gap-2">
          <h2 className="font-strong">{board.board_label}</h2>
          <Badge tone={board.eligible ? 'good' : 'neutral'}>{verdictOf(board)}</Badge>
        </div>
        <ul className="space-y-1">
          {board.met_conditions.map((name, index) => (
            <Condition key={index} met name={name} />
          ))}
          {board.unmet_conditions.map((name, index) => (
            <Condition key={index} met={false} required name={name} />
          ))}
          {board.undecided_conditions.map((name, index) => (
            <Condition key={index} met={undefined} name={name} detail="未填写" />
          ))}
        </ul>
        {board.recommendation && (
          <p className="mt-2 text-caption text-muted">{board.recommendation}</p>
        )}
      </Card>
    </div>
  );
}
