/*
 * Renders a job to bytes with the engine for its format, which is loaded when a job first needs
 * it.
 */
import type { Rendered, RenderJob } from './render.ts';

const engines = {
  docx: async () => (await import('./docx/docx-engine.ts')).generateDocx,
  pptx: async () => (await import('./pptx/pptx-engine.ts')).generatePptx,
  xlsx: async () => (await import('./xlsx/xlsx-engine.ts')).generateXlsx,
  svg: async () => (await import('./svg/svg-engine.ts')).generateSvg,
};

/** For worker threads only. */
export async function render({ format, data }: RenderJob): Promise<Rendered> {
  // A remark made several times is kept once, in the order of first appearance.
  const notes = new Set<string>();
  const generate = await engines[format]();
  const bytes = await generate(data, (note) => notes.add(note));
  return { bytes, notes: [...notes] };
}
