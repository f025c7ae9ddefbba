import { act, useState } from 'react';
import { expect, test, vi } from 'vitest';
import { mount } from '#page/testing/mount.tsx';
import { FormDialog } from '../overlays/FormDialog.tsx';
import { NumberField, type NumberValue } from './NumberField.tsx';

const box = () => document.querySelector('input')!;
const submit = () => act(async () => document.querySelector('form')!.requestSubmit());
const enter = (text: string) =>
  act(async () => {
    Reflect.set(HTMLInputElement.prototype, 'value', text, box());
    box().dispatchEvent(new Event('input', { bubbles: true }));
  });

function Amount({ save }: { save: (amount: NumberValue) => Promise<void> }) {
  const [amount, setAmount] = useState<NumberValue>(5);
  const onSubmit = () => save(amount).then(() => setAmount(7));
  return (
    <FormDialog title="收款" action="登记收款" onSubmit={onSubmit} onClose={() => {}}>
      <NumberField label="金额" value={amount} onChange={setAmount} />
    </FormDialog>
  );
}

test('an empty box is not 0, and a failed form keeps what was typed', async () => {
  const save = vi.fn<(amount: NumberValue) => Promise<void>>();
  save.mockRejectedValue(new Error('服务暂不可用'));
  await mount(<Amount save={save} />);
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

test('a form at work is not submitted twice', async () => {
  const save = vi.fn(() => new Promise<void>(() => {}));
  await mount(<Amount save={save} />);
  await submit();
  await submit();
  expect(save).toHaveBeenCalledOnce();
});
