/*
 * Pure functions that turn short argument lists into the plain objects a solution definition is
 * made of; they keep no state and may be called in any order. The definition files call them while
 * their default export is being built, so they run when such a module loads. Named extras are
 * spread last, and the parameter types, not a check at run time, keep them from replacing the
 * fields given by position. Ids that refer to a tool, a workflow or an expert pass through
 * unchecked against the lists they point into, so a wrong one shows up only where it is looked up.
 */
import type {
  ExpertId,
  ProfitDimension,
  ProfitImpact,
  QuickAction,
  SafetyRule,
  Scenario,
  SlashCommand,
  WorkflowStep,
} from './records.ts';
import type { FieldType, ToolField } from './tool-records.ts';

// Short forms for the lists of a definition: what every item has comes first, the rest by name.

/** A step done by an expert, named as "finance.tax_consultant". */
export function step(
  id: string,
  expert: ExpertId,
  label: string,
  more: Pick<
    WorkflowStep,
    'goal' | 'successCriteria' | 'profitImpact' | 'mode' | 'description'
  > = {},
): WorkflowStep {
  // "finance.tax_consultant" becomes agent "finance" and name "tax_consultant". Just the first two
  // parts are taken, so an expert name with a dot of its own would lose its end.
  const [agent, name] = expert.split('.');
  // `split` returns plain strings, so the compiler can no longer see that agent and expert belong
  // together; the cast asserts it, and `ExpertId` on the parameter is what guards the pair. The
  // cast also hides gaps: a field newly required in `WorkflowStep` would not be reported here.
  return { id, agent, expert: name, label, ...more } as WorkflowStep;
}

/**
 * Fixes the dimension first and takes the wording later, so that a definition can't pair a text
 * with a misspelt dimension. The amount is free text such as "3 周→3 天", not a number to add up.
 */
const gain =
  (dimension: ProfitDimension) =>
  (amount: string): ProfitImpact => ({ dimension, amount });

/**
 * For money that comes in on top: earns('每户每月多收 200-500 元') gives { dimension: 'revenue', amount:
 * '每户每月多收 200-500 元' }.
 */
export const earns = gain('revenue');
/**
 * For work, time or fees no longer spent. The amount may be a duration as well as a sum, as in
 * saves('初稿 2 周→2 小时').
 */
export const saves = gain('cost_saving');
/**
 * For a loss or penalty that would otherwise threaten. Here the text often names the danger
 * itself, not a gain, so its meaning depends on the dimension beside it.
 */
export const avoids = gain('loss_avoidance');

/**
 * Without 'select', `field` and `optionalField` can't produce a choice list that has no choices;
 * those go through `select` and `optionalSelect`, where the choices are a required argument.
 */
type InputType = Exclude<FieldType, 'select'>;
/**
 * The omitted keys are the ones the helpers set themselves. `required` stays allowed, and since
 * the extras are spread last, a value given there wins over the `required: true` of `field` and
 * `select`.
 */
type FieldExtras = Omit<ToolField, 'key' | 'label' | 'type' | 'options'>;

/** An input that must be filled in; `optionalField` says nothing about that. */
export const field = <Key extends string>(
  type: InputType,
  key: Key,
  label: string,
  more: FieldExtras = {},
): ToolField<Key> => ({ key, label, type, required: true, ...more });

/**
 * Suits inputs that can fall back on a value: optionalField('number', 'ai_replacement', label, {
 * default: 60 }) yields a number field with default 60 and no `required` key at all, rather than
 * `required: false`. `Key` is inferred as the literal 'ai_replacement', so the exact key stays in
 * the type.
 */
export const optionalField = <Key extends string>(
  type: InputType,
  key: Key,
  label: string,
  more: FieldExtras = {},
): ToolField<Key> => ({ key, label, type, ...more });

/**
 * The value comes first and the shown label second. Both are strings, so the compiler accepts a
 * swapped pair.
 */
type Choices = [value: string, label: string][];

/**
 * Keeps the order of the pairs, so the order written in a definition is the order of the options:
 * ['main', '主板'] becomes { value: 'main', label: '主板' }. Duplicates and an empty list pass through
 * as they are.
 */
const optionsOf = (choices: Choices) => choices.map(([value, label]) => ({ value, label }));

/**
 * The choices are turned into `options` here, and `more` can't name `options`, so the list always
 * comes from the pairs. A `default` passed in `more` is not compared with the choices.
 */
export const select = <Key extends string>(
  key: Key,
  label: string,
  choices: Choices,
  more: FieldExtras = {},
): ToolField<Key> => ({
  key,
  label,
  type: 'select',
  required: true,
  options: optionsOf(choices),
  ...more,
});

/**
 * Differs from `select` in leaving out the `required` key. A change to how options are built
 * belongs in `optionsOf`, so that both kinds of select stay alike.
 */
export const optionalSelect = <Key extends string>(
  key: Key,
  label: string,
  choices: Choices,
  more: FieldExtras = {},
): ToolField<Key> => ({ key, label, type: 'select', options: optionsOf(choices), ...more });

/**
 * Unlike the extras of the other helpers, `rest` has no default, because a scenario needs its
 * prompt and outcome too. An `expert` such as "legal.contract_reviewer" is kept whole here,
 * whereas `step` splits it into two fields.
 */
export const scenario = (
  id: string,
  label: string,
  icon: string,
  rest: Omit<Scenario, 'id' | 'label' | 'icon'>,
): Scenario => ({ id, label, icon, ...rest });

/**
 * The template type refuses a command written without its leading slash when the program is
 * compiled; it doesn't check the rest of the text or whether two commands are equal. Several
 * commands may share one `toolId`, as "/BP" and "/商业计划书" do.
 */
export const command = (
  cmd: `/${string}`,
  label: string,
  icon: string,
  more: Pick<SlashCommand, 'toolId' | 'workflowId' | 'description'> = {},
): SlashCommand => ({ cmd, label, icon, ...more });

/**
 * `Omit` lets a field added to `QuickAction` later be passed in `more` without a change here,
 * while the `Pick` in `command` and `rule` has to be extended by hand. The description is
 * positional, so it can't be forgotten.
 */
export const quickAction = (
  id: string,
  label: string,
  icon: string,
  description: string,
  more: Omit<QuickAction, 'id' | 'label' | 'icon' | 'description'> = {},
): QuickAction => ({ id, label, icon, description, ...more });

/**
 * Trigger and action are sentences that nothing here evaluates. Without `more` the result has no
 * `level` key; no default level is filled in.
 */
export const rule = (
  id: string,
  label: string,
  trigger: string,
  action: string,
  more: Pick<SafetyRule, 'level'> = {},
): SafetyRule => ({ id, label, trigger, action, ...more });
