/*
 * Reshapes the datum by one named operation, such as filtering, joining texts or merging tables.
 * The datum is made a list first, and an empty list fails the step.
 */
import * as z from 'zod/mini';
import { text } from '../../../readers/requests.ts';
import { checked } from '#main/support/values/checked.ts';
import {
  asText,
  fieldOf,
  hasFailed,
  hasFields,
  inputName,
  normalizeToArray,
  textIn,
} from '../datum.ts';
import { mergeTables } from './merge-tables.ts';
import type { Run, StepCall } from './step.ts';

const transformParams = z.object({ operation: text, field: text, value: z.optional(z.unknown()) });

function filter(items: unknown[], field: string, value: string, run: Run): unknown[] {
  if (field && value) {
    // An item without the field is searched by its `text` instead.
    return items.filter((item) =>
      asText(fieldOf(item, field) ?? fieldOf(item, 'text')).includes(value),
    );
  }
  // The failed items are added to those of earlier filters, so the run still knows of them after
  // they leave the datum.
  run.filteredFailures = run.filteredFailures.concat(items.filter(hasFailed));
  return items.filter((item) => !hasFailed(item));
}

function section(item: unknown, index: number): string {
  const name = textIn(item, 'fileName') || inputName(item) || `第${index + 1}项`;
  return `=== ${name} ===\n${asText(fieldOf(item, 'text') ?? fieldOf(item, 'answer') ?? item)}`;
}

export function stepTransform({ params, datum, run }: StepCall): unknown {
  const { operation = '', field = '', value } = checked(transformParams, params);
  const items = normalizeToArray(datum);
  if (items.length === 0) throw new Error('没有可处理的内容');
  switch (operation) {
    case 'filter':
      return filter(items, field, asText(value), run);
    case 'merge_text':
      // One text has no columns, so an order kept from table rows must go.
      run.columns = undefined;
      return items.map(section).join('\n\n');
    case 'extract_answers':
      // An item without an answer, or with an empty one, is dropped even if it succeeded.
      return items
        .filter(hasFields)
        .filter(({ success, answer }) => success === true && answer)
        .map(({ input, answer, index }) => ({ input, answer, index }));
    case 'to_table':
      // A bare value "abc" at the start becomes { index: 0, value: 'abc' }, so the result holds
      // only records.
      return items.map((item, index) => (hasFields(item) ? item : { index, value: asText(item) }));
    case 'flatten_tables':
      return mergeTables(items, run);
    // Also `custom`: no expression of an answer is ever evaluated.
    default:
      // Hands on the datum as it came, not the list made from it.
      return datum;
  }
}
