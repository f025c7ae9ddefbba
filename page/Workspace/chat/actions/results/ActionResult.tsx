import type { ReactNode } from 'react';
import { isRecord } from '#page/service/requests/schema.ts';
import { lookUp } from '#page/ui/format/index.ts';
import type { LocalAction } from '../../stores/records.ts';
import { KINDS } from '../kinds/table.ts';

/** The card of an action's output, where its kind has one. */
export function ActionResult({ action, output }: { action: LocalAction; output: unknown }) {
  const draw = lookUp(KINDS, action.type)?.card as ((given: unknown) => ReactNode) | undefined;
  return isRecord(output) && draw?.(output);
}
