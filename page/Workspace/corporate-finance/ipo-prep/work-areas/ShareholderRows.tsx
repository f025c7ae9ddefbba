/*
 * Edits a list of shareholders, one grid row each, without holding any state of its own. Each edit
 * builds a new array from `rows` and hands it to `onChange`; nothing changes on screen until the
 * parent passes that array back. Ratios are stored as fractions, so 0.35 stands for 35%, while the
 * bounds given to the percent field run from 0 to 100.
 */
import { Plus, X } from 'lucide-react';
import type { NumberValue } from '#page/ui/fields/NumberField.tsx';
import { PercentField } from '#page/ui/fields/PercentField.tsx';
import { Button } from '#page/ui/actions/Button.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { SelectField } from '#page/ui/fields/SelectField.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import type { EquityShareholder } from './api.ts';

interface ShareholderRow extends Omit<EquityShareholder, 'ratio'> {
  key: number;
  /**
   * May be '' while the field holds no usable number, which `EquityShareholder` doesn't allow, so
   * rows need checking before they are sent as shareholders.
   */
  ratio: NumberValue;
  /** What the user has typed for it, where that is none. */
  refused?: string;
}

export const DEFAULT_EQUITY_SHAREHOLDERS: ShareholderRow[] = [
  { key: 0, name: '实际控制人', ratio: 0.35, type: 'natural' },
  { key: 1, name: '核心管理层', ratio: 0.15, type: 'natural' },
  { key: 2, name: '外部投资方', ratio: 0.3, type: 'fund' },
  { key: 3, name: '其他股东', ratio: 0.2, type: 'company' },
];

const TYPES = [
  { value: 'natural', label: '自然人' },
  { value: 'company', label: '公司' },
  { value: 'fund', label: '基金' },
] as const;

interface Props {
  rows: ShareholderRow[];
  onChange: (rows: ShareholderRow[]) => void;
}

export function ShareholderRows({ rows, onChange }: Props) {
  // Rows are only appended or removed here, so keys rise down the list and one more than the last
  // is unused. After keys 0 to 3 comes 4; an empty list starts at 1.
  const add = () =>
    onChange([...rows, { key: (rows.at(-1)?.key ?? 0) + 1, name: '', ratio: 0, type: 'natural' }]);
  return (
    <Section
      title="股东信息"
      aside={
        <Button size="small" icon={Plus} repeats onClick={add}>
          添加
        </Button>
      }
    >
      <div className="space-y-2">
        {rows.map((row, index) => {
          // `with` copies the array, leaving `rows` untouched. Fields that change together, such
          // as `ratio` and `refused`, must go in one call: a second call from the same render
          // would start from the old row and undo the first.
          const change = (changes: Partial<ShareholderRow>) =>
            onChange(rows.with(index, { ...row, ...changes }));
          // Numbered by position, so the labels close up after a removal while `row.key` stays
          // with its row.
          const holder = `股东${index + 1}`;
          return (
            <div key={row.key} className="grid grid-cols-[1fr_7rem_7rem_auto] gap-2">
              <TextField
                label={`${holder}名称`}
                labelHidden
                placeholder="股东名称"
                value={row.name}
                onChange={(name) => change({ name })}
              />
              <PercentField
                label={`${holder}比例`}
                labelHidden
                placeholder="比例"
                fraction
                min={0}
                max={100}
                value={row.ratio === '' ? (row.refused ?? '') : row.ratio}
                onChange={(ratio, refused) => change({ ratio, refused })}
              />
              <SelectField
                label={`${holder}类型`}
                labelHidden
                options={TYPES}
                value={row.type}
                onChange={(type) => change({ type })}
              />
              <IconButton
                icon={X}
                label={`移除${holder}`}
                onClick={() => onChange(rows.toSpliced(index, 1))}
              />
            </div>
          );
        })}
      </div>
    </Section>
  );
}
