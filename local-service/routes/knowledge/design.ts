/*
 * Turns Markdown into a PPTX, PDF, PNG or SVG download. The request is checked first, then laid
 * out into slides, and only then drawn by the code for its format.
 */
import { download, loadPainter } from '#local-service/files/download.ts';
import { layOut } from '#local-service/files/slides/layout.ts';
import { toSvg } from '#local-service/files/slides/svg.ts';
import { Reply, routes, textOf } from '#local-service/http/routes.ts';

const FORMATS = ['pptx', 'pdf', 'png', 'svg'];

/** Refusals are plain text here: the page shows them as they are. */
const refuse = (status: number, text: string) => new Reply(status, text);

export const designRoutes = routes({
  'GET /api/design/health': () => ({ status: 'ok', formats: FORMATS }),
  'POST /api/design/generate': async ({ body }) => {
    const markdown = textOf(body.markdown);
    const format = textOf(body.format);
    if (!FORMATS.includes(format)) return refuse(422, `不支持的格式：${format}`);
    if (!markdown.trim()) return refuse(422, '没有内容可以生成');
    const theme = body.theme === 'light' ? 'light' : 'dark';
    const all = layOut(markdown);
    // Pages count from 0. A page that was sent but is no number or out of range stays undefined
    // and is refused below; no page at all means the whole deck.
    const one = typeof body.page === 'number' ? all[body.page] : undefined;
    if (body.page !== undefined && !one) return refuse(422, `只有 ${all.length} 页`);
    const slides = one ? [one] : all;
    // Takes the first line that starts with title and a colon, plain or full-width.
    const title = /^title\s*[:：]\s*(.+)$/m.exec(markdown)?.[1] ?? '文档';
    const draw = async () => {
      if (format === 'pptx') {
        const { toPptx } = await import('#local-service/files/slides/pptx.ts');
        return toPptx(slides, theme, title);
      }
      // SVG and PNG hold one picture, so without a page they show the first slide.
      if (format === 'svg') return Buffer.from(toSvg(slides[0]!, theme));
      const { toPdf, toPng } = await loadPainter();
      return format === 'pdf' ? toPdf(slides, theme, title) : toPng(slides[0]!, theme);
    };
    return download(`${title}.${format}`, await draw());
  },
});
