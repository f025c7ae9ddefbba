/*
 * Turns Markdown into slides and returns them as a PPTX, PDF, PNG or SVG file. The request is
 * checked, `layOut` makes the pages, and one page or all of them go to the function that draws the
 * format. PPTX and PDF receive all chosen slides, whereas SVG and PNG show just the first.
 */
import { layOut } from '../../design/layout.ts';
import { toPptx } from '../../design/pptx.ts';
import { toSvg } from '../../design/svg.ts';
import { Refusal, Reply, routes, textOf } from '../../http/routes.ts';

const TYPES: Record<string, string> = {
  pptx: 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
  pdf: 'application/pdf',
  png: 'image/png',
  svg: 'image/svg+xml',
};

/** Refusals are plain text here: the page shows them as they are. */
const refuse = (status: number, text: string) => new Reply(status, text);

export const designRoutes = routes({
  'GET /api/design/health': () => ({ status: 'ok', formats: Object.keys(TYPES) }),
  'POST /api/design/generate': async ({ body }) => {
    const markdown = textOf(body.markdown);
    const format = textOf(body.format);
    const type = TYPES[format];
    if (!type) return refuse(422, `不支持的格式：${format}`);
    if (!markdown.trim()) return refuse(422, '没有内容可以生成');
    const theme = body.theme === 'light' ? 'light' : 'dark';
    const all = layOut(markdown);
    // Pages count from 0: with three pages, 2 is the last and 3 is refused. A page sent as text
    // also gives undefined and is refused below.
    const one = typeof body.page === 'number' ? all[body.page] : undefined;
    if (body.page !== undefined && !one) return refuse(422, `只有 ${all.length} 页`);
    const slides = one ? [one] : all;
    const title = /^title\s*[:：]\s*(.+)$/m.exec(markdown)?.[1] ?? '文档';
    const draw = async () => {
      if (format === 'pptx') return toPptx(slides, theme, title);
      if (format === 'svg') return Buffer.from(toSvg(slides[0]!, theme));
      // The drawing library is large: it comes when it is wanted.
      const { toPdf, toPng } = await import('../../design/paint.ts').catch(() => {
        // Thrown, since a returned reply would be destructured as if it were the module.
        throw new Refusal(503, '这台电脑缺少绘图组件，PNG 和 PDF 暂不可用');
      });
      return format === 'pdf' ? toPdf(slides, theme, title) : toPng(slides[0]!, theme);
    };
    return new Reply(200, await draw(), { 'Content-Type': type });
  },
});
