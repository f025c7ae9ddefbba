import type { RenderJob } from './render.ts';

const engines = {
  docx: async () => (await import('./docx/docx-engine.ts')).generateDocx,
  pptx: async () => (await import('./pptx/pptx-engine.ts')).generatePptx,
  xlsx: async () => (await import('./xlsx/xlsx-engine.ts')).generateXlsx,
  svg: async () => (await import('./svg/svg-engine.ts')).generateSvg,
};

/** For worker threads only. */
export const render = async ({ format, data }: RenderJob): Promise<Uint8Array> =>
  (await engines[format]())(data);
