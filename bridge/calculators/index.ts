/*
 * Gathers the calculators into one table keyed by name, and derives from its type the names,
 * flags, inputs and result shapes that typed callers use. An entry added to the table thus reaches
 * these types without further edits. Code that holds a loose string narrows it with the guard, or
 * looks the calculator up and gets undefined for a name the table lacks.
 */
import { calc_cost_estimate, calc_cost_fee, calc_cost_tax } from './cost.ts';
import type { Calculator } from './define.ts';
import { calc_iit, calc_vat } from './finance.ts';
import { calc_labor_compensation, calc_litigation_fee, calc_statute } from './legal.ts';
import { calc_clinical_score, calc_pft, calc_ventilator } from './pulmonary.ts';

/** Every calculator of this machine. The engine, the forms and the offline answers are typed from here. */
export const CALCULATORS = {
  calc_iit,
  calc_vat,
  calc_litigation_fee,
  calc_labor_compensation,
  calc_statute,
  calc_cost_fee,
  calc_cost_tax,
  calc_cost_estimate,
  calc_clinical_score,
  calc_pft,
  calc_ventilator,
};

type Calculators = typeof CALCULATORS;
export type CalculatorName = keyof Calculators;
export type FlagOf<Name extends CalculatorName> = keyof Calculators[Name]['flags'] & string;
export type InputOf<Name extends CalculatorName> = keyof Calculators[Name]['inputs'] & string;

type Plain = string | number | boolean | readonly number[] | null | undefined;
type Item = { name: string; rate: string; amount: string };
type ValueOf<Field> = Field extends { items: true }
  ? Record<string, Item>
  : Field extends { parts: infer Parts }
    ? { [Part in keyof Parts]?: Plain } | null
    : Plain;
type Shown<Result> = { [Field in keyof Result]?: ValueOf<Result[Field]> };
/**
 * Forms a union over the answer fields: each member requires one of them and leaves the other
 * fields optional. `calc_clinical_score` must thus carry `score` or `interpretation`, though the
 * value may be null.
 */
type Answered<Row> =
  Row extends Calculator<string, string, infer Result, infer Answer>
    ? { [One in Answer]: Shown<Result> & Record<One, Plain> }[Answer]
    : never;

/** A calculator answers only fields that have a name for people, or says why it can't. */
export type ResultOf<Name extends CalculatorName> = Answered<Calculators[Name]> | { error: string };

/**
 * `Object.hasOwn` keeps inherited names such as `toString` from passing as calculators.
 */
export const isCalculator = (name = ''): name is CalculatorName => Object.hasOwn(CALCULATORS, name);

export const calculatorOf = (name?: string): Calculator | undefined =>
  isCalculator(name) ? CALCULATORS[name] : undefined;
