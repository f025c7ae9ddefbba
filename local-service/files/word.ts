import { generateDocx } from '#main/docgen/docx/docx-engine.ts';
import { readFrontMatter } from './slides/markdown.ts';

/** The rest of a report stands below its front matter. */
export function toDocx(markdown: string): Promise<Uint8Array> {
  const { title, subtitle, body } = readFrontMatter(markdown);
  return generateDocx({ title, subtitle, sections: [{ type: 'markdown', text: body }] });
}
