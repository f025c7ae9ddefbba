/*
 * Edits a brand or creates one, with the same fields for both. What is typed lives in a kept
 * draft; on saving, `fieldsOf` turns it into ledger values, and the ledger may still refuse them.
 * The draft is forgotten on saving and on cancelling, but not after a refusal, so that nothing has
 * to be typed again.
 */
import { useKeptForm } from '#page/session/kept.ts';
import { FieldGrid } from '#page/ui/fields/Field.tsx';
import { Form } from '#page/ui/fields/Form.tsx';
import { NumberField, type NumberValue } from '#page/ui/fields/NumberField.tsx';
import { PercentField } from '#page/ui/fields/PercentField.tsx';
import { SelectField } from '#page/ui/fields/SelectField.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { DEFAULT_TERMS, termsOf } from '../ledger/amounts.ts';
import type { Brand, BrandFields, ContractTerms } from '../ledger/records.ts';
import { BRAND_STATUS, SLA_TIERS } from '../ledger/statuses.ts';
import { useBrandLedger } from '../ledger/store.ts';

/**
 * Rates are held in percent, not as fractions: 3 means 3 %.
 */
const RATE = { step: 0.1, min: 0, max: 100 };

/**
 * The options appear in the order in which the table lists its keys.
 */
const choices = <Key extends string>(table: Record<Key, { label: string }>) =>
  (Object.keys(table) as Key[]).map((value) => ({ value, label: table[value].label }));

/** The fields hold what was typed; lists and defaults are made of it only on saving. */
const draftOf = (brand?: Brand) => ({
  name: brand?.name ?? '',
  category: brand?.category ?? '',
  platforms: brand?.platforms.join(',') ?? '',
  ...(termsOf(brand ?? {}) as Record<keyof ContractTerms, NumberValue>),
  slaTier: brand?.slaTier || 'standard',
  status: brand?.status || 'onboarding',
  contactPerson: brand?.contactPerson ?? '',
});

/**
 * The draft is spread first and the cleaned members after it, so they replace the typed ones; the
 * other way round the raw text would win. Platforms are split at both commas and at 、 but not at a
 * slash: "淘宝/天猫超市, 抖音，京东、" gives three entries, and the empty one at the end is dropped.
 */
function fieldsOf(draft: ReturnType<typeof draftOf>): BrandFields {
  // Compared with '' and not tested for truth, because 0 is a real term: an empty base rate
  // becomes the default, a typed 0 waives the fee.
  const term = (key: keyof ContractTerms) => (draft[key] === '' ? DEFAULT_TERMS[key] : draft[key]);
  return {
    ...draft,
    // Order files are matched by the name, and their cells are trimmed.
    name: draft.name.trim(),
    platforms: draft.platforms
      .split(/[,，、]/)
      .map((platform) => platform.trim())
      .filter(Boolean),
    contractRate: term('contractRate'),
    performanceRate: term('performanceRate'),
    fixedMonthlyFee: term('fixedMonthlyFee'),
  };
}

interface BrandFormProps {
  /** Left out for a new one. */
  brand?: Brand;
  /**
   * Called only once the ledger has taken the brand.
   */
  onSaved: () => void;
  onCancel: () => void;
}

export function BrandForm({ brand, onSaved, onCancel }: BrandFormProps) {
  const { addBrand, updateBrand } = useBrandLedger();
  // Each brand has a draft under its own id, and all new ones share "new", so an unfinished edit
  // can't show up in the form of another brand.
  const { values, field, forget } = useKeptForm(`brands/${brand?.id ?? 'new'}`, () =>
    draftOf(brand),
  );
  const save = () => {
    const fields = fieldsOf(values);
    // A falsy result means that the ledger refused. The form then stays open with its draft.
    if (!(brand ? updateBrand(brand.id, fields) : addBrand(fields))) return;
    forget();
    onSaved();
  };
  const cancel = () => {
    // Without this, the abandoned input would still be kept under the same key.
    forget();
    onCancel();
  };
  // The default stands in the placeholder, and the note that explains it shows only while the
  // field is empty, the one case in which saving puts the default in.
  const rate = (key: 'contractRate' | 'performanceRate') => ({
    ...RATE,
    placeholder: `${DEFAULT_TERMS[key]}`,
    ...field(key),
    ...(values[key] === '' && { note: `留空即 ${DEFAULT_TERMS[key]}%，免收填 0` }),
  });
  return (
    <Panel width="form">
      <PageHeader
        title={brand ? '编辑品牌' : '添加品牌'}
        back={{ label: brand ? '← 返回详情' : '← 品牌列表', onClick: cancel }}
      />
      <Form
        action={brand ? '保存修改' : '创建品牌'}
        disabled={!values.name.trim()}
        onSubmit={save}
        onCancel={cancel}
      >
        <FieldGrid>
          <TextField
            label="品牌名称"
            required
            autoFocus
            placeholder="如：沐屿护肤"
            {...field('name')}
          />
          <TextField label="品类" placeholder="如：美妆" {...field('category')} />
        </FieldGrid>
        <TextField
          label="销售平台（逗号分隔）"
          placeholder="天猫,抖音,京东"
          {...field('platforms')}
        />
        <div className="grid grid-cols-3 gap-3">
          <PercentField label="基础服务费率 (%)" {...rate('contractRate')} />
          <PercentField label="绩效佣金费率 (%)" {...rate('performanceRate')} />
          <NumberField
            label="固定月费 (元)"
            min={0}
            placeholder="0"
            {...field('fixedMonthlyFee')}
          />
        </div>
        <FieldGrid>
          <SelectField label="SLA 等级" options={choices(SLA_TIERS)} {...field('slaTier')} />
          <SelectField label="品牌状态" options={choices(BRAND_STATUS)} {...field('status')} />
        </FieldGrid>
        <TextField label="对接人" placeholder="品牌方对接人" {...field('contactPerson')} />
      </Form>
    </Panel>
  );
}
