/*
 * Collects the name, capital, strategy and risk level of a new portfolio and sends them. Success
 * clears the draft, tells the parent to shut the form and reloads the portfolios; failure shows a
 * toast and leaves the draft for another try.
 */
import { failureText } from '#page/service/errors.ts';
import { useKeptForm, useKeptMutation } from '#page/session/kept.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { FieldGrid } from '#page/ui/fields/Field.tsx';
import { NumberField } from '#page/ui/fields/NumberField.tsx';
import { SelectField } from '#page/ui/fields/SelectField.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { createPortfolio, portfoliosQuery, type PortfolioDraft } from './api.ts';
import { RISK_LEVELS, STRATEGIES } from './portfolio-words.ts';

/**
 * Turns a table of words into select options, with the code as value: { long_only: '纯多头' } gives
 * one option that submits 'long_only'.
 */
const optionsOf = (words: Record<string, string>) =>
  Object.entries(words).map(([value, label]) => ({ value, label }));

/**
 * Capital starts as '' rather than 0, since blank means that no amount was given.
 */
const BLANK: PortfolioDraft = {
  name: '',
  capital: '',
  strategy: 'long_short',
  risk_level: 'moderate',
};

/** While it is shut, it keeps what was typed. */
export function PortfolioForm({ open, onCreated }: { open: boolean; onCreated: () => void }) {
  const { values, field, forget } = useKeptForm('portfolio/new', BLANK);
  const create = useKeptMutation('portfolio/new', {
    mutationFn: createPortfolio,
    onSuccess: () => {
      addToast('组合已创建。', 'success');
      // Called only on success, so refused input is still there to correct.
      forget();
      onCreated();
    },
    onError: (error) => addToast(failureText(error, '组合创建失败'), 'error'),
    reloads: [portfoliosQuery.queryKey],
  });
  // Comes after the hooks, which React needs called in the same order on every render, open or
  // shut.
  if (!open) return null;
  return (
    <form
      noValidate
      className="space-y-3"
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and leave the page.
        event.preventDefault();
        create.mutate(values);
      }}
    >
      <FieldGrid>
        <TextField label="名称" placeholder="组合名称" autoFocus {...field('name')} />
        <NumberField label="资金" placeholder="初始资金" money {...field('capital')} />
        <SelectField label="策略" options={optionsOf(STRATEGIES)} {...field('strategy')} />
        <SelectField label="风险偏好" options={optionsOf(RISK_LEVELS)} {...field('risk_level')} />
      </FieldGrid>
      <Button look="primary" type="submit" busy={create.isPending} disabled={!values.name.trim()}>
        {create.isPending ? '创建中...' : '创建'}
      </Button>
    </form>
  );
}
