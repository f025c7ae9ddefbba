/*
 * Writes one slide as an SVG document, the marks in list order above a full background. SVG text
 * does not break lines by itself, so each line becomes a `tspan` with its own position. The
 * `viewBox` has the same size as the picture, so the marks' pixels need no scaling.
 */
import { cleanText, escapeXml } from '#main/docgen/shared/text.ts';
import { colours, fontList, MONO, SANS, type Theme } from './colours.ts';
import { SLIDE_SIZE, type Slide } from './marks.ts';

export function toSvg(slide: Slide, theme: Theme, size = SLIDE_SIZE): string {
  const tones = colours[theme];
  const marks = slide.map((mark) => {
    if (mark.kind === 'box') {
      const { x, y, width, height } = mark;
      return `<rect x="${x}" y="${y}" width="${width}" height="${height}" fill="${tones[mark.tone]}"/>`;
    }
    const lines = mark.lines.map((line, i) => {
      // With the central baseline this is the middle of the line's row, not its top.
      const y = mark.y + (i + 0.5) * mark.leading;
      return `<tspan x="${mark.x}" y="${y}">${escapeXml(cleanText(line))}</tspan>`;
    });
    const font = `font-family="${fontList(mark.mono ? MONO : SANS)}" font-size="${mark.size}"`;
    const weight = mark.strong ? ' font-weight="600"' : '';
    return `<text ${font}${weight} dominant-baseline="central" fill="${tones[mark.tone]}">${lines.join('')}</text>`;
  });
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${size.join(' ')}" width="${size[0]}" height="${size[1]}">
<rect width="100%" height="100%" fill="${tones.page}"/>
${marks.join('\n')}
</svg>
`;
}
