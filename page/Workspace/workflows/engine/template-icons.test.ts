/*
 * Checks which emoji a template gets: its own first, then that of the kind it delivers.
 */
import { expect, test } from 'vitest';
import { workflowTemplateIcon } from './template-icons.ts';

test.each([
  ['auto_voucher', 'report', '🧾'],
  ['other', 'report', '📊'],
  ['constructor', undefined, '📄'],
  ['other', 'video', '📦'],
])('template %s delivering %s shows %s', (id, kind, icon) => {
  expect(workflowTemplateIcon(id, kind)).toBe(icon);
});
