/*
 * Serves the jobs of `writeOutput` in a worker: it restores a sliced datum, then calls the writer
 * for the wanted format. Office formats are built as a payload and rendered, while JSON and CSV
 * are encoded as text. Each writer returns the bytes along with the warnings.
 */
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

const written = (text: string, { warnings }: Content): Written => ({ bytes: utf8(text), warnings });

async function office(
  format: 'xlsx' | 'docx' | 'pptx',
  data: unknown,
  { warnings }: Content,
): Promise<Written> {
  // The payload was built before this call, so a warning that the slide builder added to the
  // content is already in `warnings`; the renderer's notes follow it.
  const { bytes, notes } = await render({ format, data });
  return { bytes, warnings: [...warnings, ...notes] };
}

const writers: Record<OutputFormat, (content: Content) => Written | Promise<Written>> = {
  xlsx: (content) => office('xlsx', buildXlsxPayload(content), content),
  docx: (content) => office('docx', buildDocxPayload(content), content),
  pptx: (content) => office('pptx', buildPptxPayload(content), content),
  json: (content) => written(prettyJson(content.datum), content),
  // Without the mark, Chinese Excel reads the file as GBK.
  csv: (content) => written(`\ufeff${buildCsvContent(content)}`, content),
};

serve(async ({ format, content, slices }: WriteJob): Promise<Written> => {
  // For a list, the content arrives without its datum. All items have to be back in place before a
  // builder runs, since layout and columns depend on the whole list.
  if (slices) {
    const items: unknown[] = [];
    for await (const piece of fromSlices<unknown[]>(slices)) items.push(...piece);
    content.datum = items;
  }
  return writers[format](content);
});
