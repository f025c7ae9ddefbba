/*
 * Holds the pieces that the work areas share: their props, a header whose back link is fixed, a
 * status badge with an optional demo mark, and the options of a filter built from the values at
 * hand. Nothing here keeps state; going back is left to the `onBack` that the parent gives.
 */
import type { ComponentProps } from 'react';
import type { Hue } from '#page/ui/look/tone.ts';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { DemoMark } from '#page/ui/states/DemoMark.tsx';
import { StatusKey } from '../../shared/StatusKey.tsx';
import type { IpoProject } from '../api.ts';

export interface WorkAreaProps {
  project: IpoProject;
  onBack: () => void;
}

/**
 * Takes the header's own props except `back`, so a work area can't set another label for the way
 * back, only what happens on it.
 */
type HeaderProps = Omit<ComponentProps<typeof PageHeader>, 'back'> & { onBack: () => void };

export const WorkAreaHeader = ({ onBack, ...header }: HeaderProps) => (
  <PageHeader {...header} back={{ label: '← 项目仪表盘', onClick: onBack }} />
);

const IPO_ITEM_STATUS_STYLES: Record<string, Hue> = {
  pass: 'good',
  fail: 'bad',
  pending: 'warn',
  issue: 'orange',
  final: 'info',
  reviewed: 'violet',
};

interface ItemStatusProps {
  status: string;
  /** It was given without a look at the company. */
  is_demo?: boolean;
}

export const ItemStatus = ({ status, is_demo = false }: ItemStatusProps) => (
  <span className="flex gap-1">
    <StatusKey status={status} tones={IPO_ITEM_STATUS_STYLES} />
    {is_demo && <DemoMark />}
  </span>
);

/** "All", then each value once. The chosen one stays on offer even when no row has it. */
export const filterOptions = (all: string, values: string[], chosen: string) => [
  { value: '', label: all },
  ...[...new Set([...values, chosen])].filter(Boolean).map((value) => ({ value, label: value })),
];
