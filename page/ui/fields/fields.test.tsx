import { act, useState } from 'react';
import { expect, test, vi } from 'vitest';
import { field as fieldOf, mount, shown, type } from '#page/testing/mount.tsx';
import { FormDialog } from '../overlays/FormDialog.tsx';
import { Form } from './Form.tsx';
import { NumberField, type NumberValue } from './NumberField.tsx';
import { OpenSelectField } from './OpenSelectField.tsx';
import { PercentField } from './PercentField.tsx';
import { useForm } from './use-form.ts';

const box = () => document.querySelector('input')!;
const submit = () => act(async () => document.querySelector('form')!.requestSubmit());
const enter = (text: string) =>
  act(async () => {
    Reflect.set(HTMLInputElement.prototype, 'value', text, box());
    box().dispatchEvent(new Event('input', { bubbles: true }));
  });

type Save = (amount: NumberValue) => Promise<void>;

function Amount({ save, inPanel = false }: { save: Save; inPanel?: boolean }) {
  const [amount, setAmount] = useState<NumberValue>(5);
  const form = {
    action: '登记收款',
    onSubmit: () => save(amount).then(() => setAmount(7)),
    children: <NumberField label="金额" value={amount} onChange={setAmount} />,
  };
  return inPanel ? <Form {...form} /> : <FormDialog title="收款" onClose={() => {}} {...form} />;
}

test.each([
  ['in a panel', true],
  ['in a dialog', false],
])('%s an empty box is not 0, and a failed form keeps what was typed', async (_where, inPanel) => {
  const save = vi.fn<Save>();
  save.mockRejectedValue(new Error('服务暂不可用'));
  await mount(<Amount save={save} inPanel={inPanel} />);
  for (const text of ['', '0', '1.50']) {
    await enter(text);
    await submit();
    expect(box().value).toBe(text);
  }
  expect(save.mock.calls.flat()).toEqual(['', 0, 1.5]);
  expect(document.querySelector('[role=alert]')?.textContent).toBe('服务暂不可用');

  save.mockResolvedValue();
  await submit();
  expect(box().value).toBe('7');
  expect(document.querySelector('[role=alert]')).toBeNull();
});

test('a figure is selected when its field is entered, not on the way back from another program', async () => {
  await mount(<Amount save={vi.fn()} />);
  const selected = () => box().value.slice(box().selectionStart!, box().selectionEnd!);
  box().blur();
  await act(async () => box().focus());
  expect(selected()).toBe('5');
  await enter('2013');
  box().setSelectionRange(4, 4);
  // The window loses the focus; within it the field keeps it.
  for (const event of ['focusout', 'focusin'])
    await act(async () => box().dispatchEvent(new FocusEvent(event, { bubbles: true })));
  expect(selected()).toBe('');
});

test('the arrow keys keep to their range, which refuses nothing that is typed', async () => {
  const Level = () => {
    const [level, setLevel] = useState<NumberValue>('');
    return <PercentField label="止损" arrowRange={[0.5, 30]} value={level} onChange={setLevel} />;
  };
  await mount(<Level />);
  const press = async (key: string) => {
    await act(async () =>
      box().dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true })),
    );
    return box().value;
  };
  expect(await press('ArrowDown')).toBe('0.5');
  expect(await press('ArrowDown')).toBe('0.5');
  await enter('35');
  expect(await press('ArrowUp')).toBe('35');
  expect(await press('ArrowDown')).toBe('30');
});

test('what is no certain number is refused beside the field, stays there, and keeps the form', async () => {
  const save = vi.fn<(amounts: object) => void>();
  function Amounts() {
    const { values, field } = useForm({ profit: '' as NumberValue, people: '' as NumberValue });
    return (
      <Form action="保存" onSubmit={() => save(values)}>
        <NumberField label="净利润（万元）" {...field('profit')} />
        <NumberField label="人数" whole min={0} {...field('people')} />
      </Form>
    );
  }
  await mount(<Amounts />);
  const refuse = async (label: string, text: string, reason: string) => {
    await type(label, text);
    expect(shown()).not.toContain(reason);
    await submit();
    expect(shown()).toContain(reason);
    expect([fieldOf(label).value, document.activeElement]).toEqual([text, fieldOf(label)]);
  };
  await refuse('净利润（万元）', '约 3 万', '无法识别');
  await type('净利润（万元）', '（3万）');
  await refuse('人数', '−5', '不能为负数');
  await refuse('人数', '2.5', '请填写整数');
  expect(save).not.toHaveBeenCalled();
  await type('人数', '２０');
  await submit();
  expect(save).toHaveBeenCalledExactlyOnceWith({ profit: -3, people: 20 });
  await act(async () =>
    fieldOf('净利润（万元）').dispatchEvent(new FocusEvent('focusout', { bubbles: true })),
  );
  expect(fieldOf('净利润（万元）').value).toBe('-3');
});

test('a form at work is not submitted twice', async () => {
  const save = vi.fn(() => new Promise<void>(() => {}));
  await mount(<Amount save={save} />);
  await submit();
  await submit();
  expect(save).toHaveBeenCalledOnce();
});

test.each([
  ['15', 0.15],
  ['１５％', 0.15],
  ['-7%', -0.07],
  ['0.15', 0.0015],
])('a share entered as %s is the fraction %d', async (text, fraction) => {
  const save = vi.fn<(share: object) => void>();
  function Share() {
    const { values, field } = useForm({ share: 0.35 as NumberValue });
    return (
      <Form action="保存" onSubmit={() => save(values)}>
        <PercentField label="占比" fraction {...field('share')} />
      </Form>
    );
  }
  await mount(<Share />);
  expect(fieldOf('占比').value).toBe('35');
  await type('占比', text);
  expect(shown().includes('即 0.15%，不是 15%')).toBe(text === '0.15');
  await submit();
  expect(save).toHaveBeenCalledExactlyOnceWith({ share: fraction });
});

test('what is typed beside a choice stays there, also while it reads like an option', async () => {
  function Expert() {
    const [value, onChange] = useState('tax_2');
    const options = [{ value: 'tax', label: '税务专家' }];
    return <OpenSelectField label="专家" other="其他专家" {...{ value, onChange, options }} />;
  }
  await mount(<Expert />);
  await type('其他专家', 'tax');
  await type('其他专家', 'tax_3');
  expect(fieldOf('其他专家').value).toBe('tax_3');
});
