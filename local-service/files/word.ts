import {
  Document,
  HeadingLevel,
  Packer,
  Paragraph,
  Table,
  TableCell,
  TableRow,
  WidthType,
} from 'docx';
import { readDeck, type Block } from './slides/markdown.ts';

const HEADINGS = [HeadingLevel.HEADING_1, HeadingLevel.HEADING_2];

export function toDocx(markdown: string): Promise<Buffer> {
  const { title, subtitle, pages } = readDeck(markdown);
  const children = [
    ...(title ? [new Paragraph({ text: title, heading: HeadingLevel.TITLE })] : []),
    ...(subtitle ? [new Paragraph(subtitle)] : []),
    ...pages.flat().flatMap(elementsOf),
  ];
  const styles = {
    default: {
      document: {
        run: { font: 'Microsoft YaHei', size: 21 },
        paragraph: { spacing: { after: 120 } },
      },
    },
  };
  return Packer.toBuffer(
    new Document({ creator: 'Kiv Zidever', styles, sections: [{ children }] }),
  );
}

function elementsOf(block: Block): (Paragraph | Table)[] {
  if (block.kind === 'heading') {
    return [
      new Paragraph({
        text: block.text,
        heading: HEADINGS[block.level - 1] ?? HeadingLevel.HEADING_3,
      }),
    ];
  }
  if (block.kind === 'list') {
    return block.items.map(
      ({ mark, depth, text }) =>
        new Paragraph({ text: `${mark} ${text}`, indent: { left: 360 * (depth + 1) } }),
    );
  }
  if (block.kind === 'table') {
    const rows = block.rows.map(
      (cells) =>
        new TableRow({
          children: cells.map((text) => new TableCell({ children: [new Paragraph(text)] })),
        }),
    );
    return [new Table({ rows, width: { size: 100, type: WidthType.PERCENTAGE } })];
  }
  const lines = block.kind === 'code' ? block.lines : block.text.split('\n');
  return lines.map((line) => new Paragraph(line));
}
