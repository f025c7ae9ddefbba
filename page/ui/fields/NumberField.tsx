import { useEffect, useEffectEvent, useRef, useState, type KeyboardEvent } from 'react';
import { readTypedNumber, unitIn } from '#bridge/rules/typed-number.ts';
import { clamp, roundTo } from '../format/index.ts';
import { cx } from '../look/cx.ts';
import { controlLook, Field, type FieldProps } from './Field.tsx';

/** An empty box is '', which is not 0. So is a text that is no certain number: its form isn't submitted. */
export type NumberValue = number | '';

export interface NumberFieldProps extends FieldProps {
  /** A text that is no number is shown as it was typed. */
  value: number | string;
  onChange: (value: NumberValue, text: string) => void;
  /** Puts ¥ in front. */
  money?: boolean;
  /** One sign behind the number: %, 天. */
  unit?: string;
  /** What it counts in, where the label doesn't say it: 万元. */
  countsIn?: string;
  /** Only whole numbers. */
  whole?: boolean;
  /** For the arrow keys. */
  step?: number;
  min?: number;
  max?: number;
  /** How far the arrow keys go. What is typed may lie beyond. */
  arrowRange?: [min: number, max: number];
  placeholder?: string;
  disabled?: boolean;
}

interface Typed {
  text: string;
  /** What the owner made of the text. */
  value?: number | string;
  /** The user has left the box, or wants to submit: now a fault is told. */
  done?: boolean;
}

const signLook = 'pointer-events-none absolute inset-y-0 grid place-items-center text-faint';

type Limits = Pick<NumberFieldProps, 'whole' | 'min' | 'max'>;

/** Why a text can't be taken; undefined when it can. */
function faultOf(text: string, number: number | undefined, limits: Limits): string | undefined {
  const { whole, min = -Infinity, max = Infinity } = limits;
  if (text.trim() === '') return undefined;
  if (number === undefined) return '无法识别，请填写数字';
  if (whole && !Number.isInteger(number)) return '请填写整数';
  if (number >= min && number <= max) return undefined;
  if (max === Infinity) return min === 0 ? '不能为负数' : `不能小于 ${min}`;
  return `请填写 ${min} 到 ${max} 之间的数字`;
}

export function NumberField({ value, onChange, money = false, unit, ...props }: NumberFieldProps) {
  const { countsIn, whole, step = 1, min, max, placeholder, disabled, ...rest } = props;
  const { arrowRange: [lowest, highest] = [min ?? -Infinity, max ?? Infinity], ...frame } = rest;
  // What is being typed ("1.0", "-") stays in the box, until the value is changed from outside.
  const [typed, setTyped] = useState<Typed>();
  if (typed && typed.value === undefined) setTyped({ ...typed, value });
  else if (typed && !Object.is(typed.value, value)) setTyped(undefined);

  const measure = countsIn ?? unit ?? (unitIn(frame.label) || (money ? '元' : ''));
  const text = typed?.text ?? `${value}`;
  const number = readTypedNumber(text, measure);
  const fault = faultOf(text, number, { whole, min, max });

  const enter = (next: string) => {
    const read = readTypedNumber(next, measure);
    setTyped({ text: next });
    onChange(read === undefined || faultOf(next, read, { whole, min, max }) ? '' : read, next);
  };
  const stepWithArrows = (event: KeyboardEvent) => {
    const way = { ArrowUp: 1, ArrowDown: -1 }[event.key];
    if (!way || fault) return;
    event.preventDefault();
    const next = clamp(roundTo((number ?? 0) + way * step, 6), lowest, highest);
    // From beyond the range the keys lead back into it, never the other way.
    if (number === undefined || (next - number) * way > 0) enter(`${next}`);
  };
  const settle = () => setTyped(fault ? { text, value, done: true } : undefined);

  // A click selects the figure, as the Tab key does: 5000 typed beside the 0 would be 50000. Who comes back from
  // another program goes on where he was.
  const lookedAway = useRef(false);

  const input = useRef<HTMLInputElement>(null);
  const holdForm = useEffectEvent((event: Event) => {
    if (!event.defaultPrevented) input.current?.focus();
    event.preventDefault();
    event.stopPropagation();
    settle();
  });
  const faulty = fault !== undefined;
  useEffect(() => {
    const form = faulty && input.current?.form;
    if (!form) return undefined;
    const hold = (event: Event) => holdForm(event);
    form.addEventListener('submit', hold);
    return () => form.removeEventListener('submit', hold);
  }, [faulty]);

  return (
    <Field {...frame} error={frame.error ?? (typed?.done ? fault : undefined)}>
      {(control) => (
        <div className="relative">
          {money && <span className={`left-2.5 ${signLook}`}>¥</span>}
          <input
            {...control}
            ref={input}
            type="text"
            inputMode="decimal"
            autoComplete="off"
            value={text}
            placeholder={placeholder}
            disabled={disabled}
            onChange={({ target }) => enter(target.value)}
            onFocus={({ target }) => {
              if (!lookedAway.current) target.select();
            }}
            onKeyDown={stepWithArrows}
            onBlur={({ target }) => {
              lookedAway.current = document.activeElement === target;
              settle();
            }}
            className={cx(controlLook, 'text-right tabular-nums', money && 'pl-7', unit && 'pr-7')}
          />
          {unit && <span className={`right-2.5 ${signLook}`}>{unit}</span>}
        </div>
      )}
    </Field>
  );
}
