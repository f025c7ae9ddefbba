/*
 * Heads a page with the name and icon of the chosen workflow or scenario. The other header props
 * pass through, but title and icon are barred by type, because the spread comes last and would
 * override them.
 */
import { RefreshCw } from 'lucide-react';
import type { ComponentProps } from 'react';
import { NamedIcon } from '#page/ui/look/icons.ts';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import type { Choice } from '../../runs/state.ts';

type ChoiceHeaderProps = { choice: Choice } & Omit<
  ComponentProps<typeof PageHeader>,
  'title' | 'icon'
>;

export function ChoiceHeader({ choice: { workflow, scenario }, ...rest }: ChoiceHeaderProps) {
  const { icon } = workflow ?? scenario;
  return (
    <PageHeader
      title={workflow ? workflow.name : scenario.label}
      icon={icon ? <NamedIcon name={icon} /> : <RefreshCw aria-hidden />}
      {...rest}
    />
  );
}
