/*
 * Turns the lines of a report into a Word or a PDF file. Both share the same tests for title and
 * headings, so the two formats stress the same lines; Word flows the text itself, while the PDF is
 * laid out row by row here.
 */
import { loadPainter } from '#local-service/files/download.ts';
import { textWidth, wrap, type Mark, type Size } from '#local-service/files/slides/marks.ts';

// A report is plain text: nothing in it may be read as Markdown. A short first line is its title.

const isTitle = (line: string, index: number) => index === 0 && line.length <= 20;
/**
 * Matches "一、审计意见", but not a numbered sentence with more than 24 characters after the mark.
 */
const isHeading = (line: string) => /^[一二三四五六七八九十]+、.{1,24}$/.test(line);

export async function reportWord(lines: string[], firm: string): Promise<Buffer> {
  const { Document, Packer, Paragraph, TextRun } = await import('docx');
  const children = lines.map((line, index) => {
    const title = isTitle(line, index);
    // XML has no place for control characters.
    const text = line.replace(/[^\t\P{Cc}]/gu, '');
    // Word sizes are half-points and spacing is in twentieths of a point: 36 is 18 pt, 22 is 11
    // pt, and 360 leaves 18 pt below the title.
    return new Paragraph({
      alignment: title ? 'center' : 'left',
      spacing: { after: title ? 360 : 80 },
      children: [
        new TextRun({
          text,
          font: 'SimSun',
          size: title ? 36 : 22,
          bold: title || isHeading(line),
        }),
      ],
    });
  });
  return Packer.toBuffer(
    new Document({ creator: firm || 'Kiv Zidever', sections: [{ children }] }),
  );
}

const A4: Size = [595, 842];
const MARGIN = 72;
const LEADING = 19;
/**
 * (842 - 144) / 19 is 36.7, so 36 rows fit.
 */
const LINES_PER_PAGE = Math.floor((A4[1] - 2 * MARGIN) / LEADING);

export async function reportPdf(lines: string[], title: string): Promise<Buffer> {
  const { toPdf } = await loadPainter();
  const width = A4[0] - 2 * MARGIN;
  const rows = lines.flatMap((line, index) =>
    isTitle(line, index)
      ? [
          { text: line, x: (A4[0] - textWidth(line, 18)) / 2, size: 18, strong: true },
          { text: '', x: MARGIN, size: 11, strong: false },
        ]
      : wrap(line, width, 11).map((text) => ({
          text,
          x: MARGIN,
          size: 11,
          strong: isHeading(line),
        })),
  );
  const pages: Mark[][] = [];
  // Rows are numbered through the whole report: row 36 opens the second page at the top margin.
  // The blank row after the title gives its larger type room without breaking this even grid.
  for (const [index, { text, ...look }] of rows.entries()) {
    const y = MARGIN + (index % LINES_PER_PAGE) * LEADING;
    const page = (pages[Math.floor(index / LINES_PER_PAGE)] ??= []);
    page.push({ kind: 'text', ...look, y, width, lines: [text], leading: LEADING, tone: 'fg' });
  }
  return toPdf(pages, 'light', title, A4);
}
