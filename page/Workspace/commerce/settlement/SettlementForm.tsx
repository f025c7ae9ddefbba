/*
 * Creates a monthly settlement for one brand and previews its amounts while the user types. The
 * form stores only month, GMV, the ticked fee change and notes; the rest is derived on each render
 * from these, the brand and the settlements already made for that month. The chosen terms feed the
 * amounts, and the same two objects feed both the preview and the stored settlement, so what the
 * user checks is what gets saved.
 */
import { useKeptForm } from '#page/session/kept.ts';
import { Checkbox } from '#page/ui/fields/Checkbox.tsx';
import { DateField } from '#page/ui/fields/DateField.tsx';
import { FieldGrid } from '#page/ui/fields/Field.tsx';
import { Form } from '#page/ui/fields/Form.tsx';
import { NumberField, type NumberValue } from '#page/ui/fields/NumberField.tsx';
import { TextArea } from '#page/ui/fields/TextArea.tsx';
import { today } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import { amountsForMonth, feeCharged, feeChoices, termsForMonth } from '../ledger/amounts.ts';
import { add, exactYuan, wholeYuan } from '../ledger/money.ts';
import type { Brand, ContractTerms, SettlementAmounts } from '../ledger/records.ts';
import { useBrandLedger } from '../ledger/store.ts';
import { revenueOf } from '../ledger/totals.ts';

/**
 * One label and amount in the preview list; `total` sets the row off with a rule above and
 * stronger type.
 */
const Line = ({
  label,
  amount,
  total = false,
}: {
  label: string;
  amount: number;
  total?: boolean;
}) => (
  <div className={`flex justify-between ${total ? 'border-t border-line pt-1.5 font-strong' : ''}`}>
    <dt className={total ? '' : 'text-muted'}>{label}</dt>
    <dd>{wholeYuan(amount)}</dd>
  </div>
);

interface PreviewProps {
  /**
   * The fixed fee in here may be a ticked correction, so it is negative when a fee is being
   * returned.
   */
  terms: ContractTerms;
  gmv: number;
  amounts: SettlementAmounts;
}

/**
 * The receivable total excludes tax, and the sentence below the list adds it: 1000 with a tax of
 * 60 is shown as 1060 including tax. That sentence uses the exact format because a settlement
 * cannot be edited or deleted once it is created.
 */
function Preview({ terms, gmv, amounts }: PreviewProps) {
  return (
    <Section title="结算预览">
      <Card>
        <dl className="space-y-1.5 tabular-nums">
          <Line label="月度 GMV" amount={gmv} />
          <Line label={`基础服务费 (${terms.contractRate}%)`} amount={amounts.baseServiceFee} />
          <Line
            label={`绩效佣金 (${terms.performanceRate}%)`}
            amount={amounts.performanceCommission}
          />
          <Line label="固定月费" amount={terms.fixedMonthlyFee} />
          <Line label="应收合计" amount={amounts.totalAmount} total />
          <Line label="服務稅 (6%)" amount={amounts.taxAmount} />
        </dl>
      </Card>
      <p className="mt-2 text-caption text-muted">
        结算单创建后不能修改或删除，请先核对金额：应收 {exactYuan(amounts.totalAmount)}，价税合计{' '}
        {exactYuan(add(amounts.totalAmount, amounts.taxAmount))}
      </p>
    </Section>
  );
}

export function SettlementForm({ brand, onClose }: { brand: Brand; onClose: () => void }) {
  const { addSettlement, getBrandSettlements } = useBrandLedger();
  // The brand's id is part of the name, so a draft begun for one brand does not turn up under
  // another. The first seven characters of today's date are its year and month.
  const { values, field, forget } = useKeptForm(`brands/${brand.id}/settlement`, () => ({
    month: today().slice(0, 7),
    gmv: '' as NumberValue,
    /** Which change of the fixed fee is ticked. It names month and amount, so that it never serves for another. */
    fee: '',
    notes: '',
  }));
  const close = () => {
    forget();
    onClose();
  };
  const { month, notes } = values;
  // A blank field counts as 0 in the calculations; `isEntered` below looks at the raw value to
  // tell a blank from a typed 0.
  const gmv = values.gmv || 0;
  // Settlements of the chosen month decide the fee choices, the rates and the amounts, so changing
  // the month recalculates all three.
  const settled = getBrandSettlements(brand.id).filter((one) => one.month === month);
  const { missing, back } = feeChoices(brand, settled, gmv);
  // A fee to collect stays positive and a fee to return is negated. With missing = 500 and back =
  // 0, only the first choice is left, under a key made of the month and "500"; the -0 of the
  // second equals 0 and is filtered out.
  const choices = [
    { fee: missing, label: `补收固定月费 ${exactYuan(missing)}` },
    { fee: -back, label: `退回已收的固定月费 ${exactYuan(back)}` },
  ]
    .filter(({ fee }) => fee !== 0)
    .map((choice) => ({ ...choice, key: `${month} ${choice.fee}` }));
  // A stored key that no longer matches a current choice counts as not ticked. If another month or
  // GMV changes the amount on offer, the old tick therefore lapses without being cleared.
  const ticked = choices.find(({ key }) => key === values.fee);
  const rates = termsForMonth(brand, settled);
  // A tick replaces only the fixed fee; both percentage rates stay those that apply to the month.
  const terms = ticked ? { ...rates, fixedMonthlyFee: ticked.fee } : rates;
  const amounts = amountsForMonth(gmv, terms, settled);
  // True when the month's rates differ from the brand's current contract, which switches the
  // notice to the text about correcting at the rates already settled.
  const hasOldRates =
    terms.contractRate !== brand.contractRate || terms.performanceRate !== brand.performanceRate;
  // A typed 0 counts as an entry, and so does a ticked fee alone, so a pure fee correction gets a
  // preview without a GMV.
  const isEntered = values.gmv !== '' || ticked !== undefined;

  // The terms are stored with the amounts, so the settlement records the rates it was calculated
  // with. If the store does not accept it, the form stays open with its entries.
  const create = () => {
    if (!month) return;
    const settlement = { brandId: brand.id, month, gmv, notes, ...amounts, ...terms };
    if (addSettlement({ ...settlement, status: 'draft' })) close();
  };

  // Creating needs an entry and something to settle: a GMV of 0 with a fixed fee of 500 passes,
  // while 0 with no fee keeps the button disabled. The form holds a single fee key, so ticking one
  // choice unticks the other, and unticking stores an empty key.
  return (
    <Panel width="form">
      <PageHeader title="新建月度结算单" back={{ label: `← ${brand.name}`, onClick: close }} />
      <Form
        action="创建结算单（草稿）"
        disabled={!isEntered || (gmv === 0 && terms.fixedMonthlyFee === 0)}
        onSubmit={create}
        onCancel={close}
      >
        <Notice>
          {hasOldRates ? '按该月已结算的费率更正' : '合同费率自动引用'}
          <p className="text-caption text-muted">
            基础服务费 {terms.contractRate}% + 绩效佣金 {terms.performanceRate}% + 固定月费{' '}
            {wholeYuan(terms.fixedMonthlyFee)}
          </p>
        </Notice>
        <FieldGrid>
          <DateField label="结算月份" month required {...field('month')} />
          <NumberField
            label="月度 GMV（元）"
            required
            placeholder="输入 GMV，自动计算佣金"
            {...field('gmv')}
          />
        </FieldGrid>
        {settled.length > 0 && (
          <Notice tone="warn">
            {month} 已有 {settled.length} 笔结算单（应收 {wholeYuan(revenueOf(settled))}
            ，其中固定月费 {wholeYuan(feeCharged(settled))}
            ）：本单只作更正，不自动计收固定月费；多计的 GMV 请填负数
          </Notice>
        )}
        {choices.map(({ key, label }) => (
          <Checkbox
            key={key}
            checked={key === values.fee}
            onChange={(checked) => field('fee').onChange(checked ? key : '')}
          >
            {label}
          </Checkbox>
        ))}
        <TextArea label="备注" placeholder="可选备注" {...field('notes')} />
        {isEntered && <Preview terms={terms} gmv={gmv} amounts={amounts} />}
      </Form>
    </Panel>
  );
}
