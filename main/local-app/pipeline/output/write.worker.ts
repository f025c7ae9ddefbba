import { render } from '../../../docgen/engines.ts';
import { serve } from '../../../support/workers/serve.ts';
import { fromSlices } from '../../../support/workers/slices.ts';
import { prettyJson } from '../datum.ts';
import type { Content } from './content.ts';
import { buildCsvContent } from './csv.ts';
import { buildDocxPayload } from './report.ts';
import { buildPptxPayload } from './slides.ts';
import { buildXlsxPayload } from './workbook.ts';
import type { OutputFormat, WriteJob, Written } from './write.ts';

const utf8 = (text: string): Uint8Array => new TextEncoder().encode(text);

const writers: Record<OutputFormat, (content: Content) => Uint8Array | Promise<Uint8Array>> = {
  xlsx: (content) => render({ format: 'xlsx', data: buildXlsxPayload(content) }),
  docx: (content) => render({ format: 'docx', data: buildDocxPayload(content) }),
  pptx: (content) => render({ format: 'pptx', data: buildPptxPayload(content) }),
  json: ({ datum }) => utf8(prettyJson(datum)),
  // Without the mark, Chinese Excel reads the file as GBK.
  csv: (content) => utf8(`\ufeff${buildCsvContent(content)}`),
};

serve(async ({ format, content, slices }: WriteJob): Promise<Written> => {
  if (slices) {
    const items: unknown[] = [];
    for await (const piece of fromSlices<unknown[]>(slices)) items.push(...piece);
    content.datum = items;
  }
  return { bytes: await writers[format](content), warnings: content.warnings };
});
