import {
  Document,
  Footer,
  Header,
  Packer,
  PageNumber,
  Paragraph,
  TextRun,
  type ParagraphChild,
} from 'docx';
import * as z from 'zod/mini';
import { checked } from '../../support/values/checked.ts';
import { flag, optional, properties, text, themeOf } from '../payload.ts';
import { FONT, metaLine, today } from '../shared/text.ts';
import { contents, pageBreak, section, sectionBlocks } from './sections.ts';
import { GREY, points, runs, runStyle, THEMES, type Theme } from './style.ts';

const schema = z.object({
  ...properties,
  subtitle: optional(text),
  date: optional(text),
  hasToc: flag,
  headerText: optional(text),
  footerText: optional(text),
  sections: z.array(section),
});
type Payload = z.infer<typeof schema>;

function titleBlock({ title, subtitle, company, author, date }: Payload, theme: Theme) {
  const line = (children: ParagraphChild[], after: number, before = 0) =>
    new Paragraph({
      alignment: 'center',
      spacing: { before: points(before), after: points(after) },
      children,
    });
  return [
    ...(title ? [line(runs(title, 24, theme.heading, { bold: true }), 10, 100)] : []),
    ...(subtitle ? [line(runs(subtitle, 14, theme.accent), 20)] : []),
    line(runs(metaLine(company, author, date || today()), 10, GREY), 30),
  ];
}

function header({ headerText, company }: Payload): Header {
  const children = runs(headerText || company || 'Kiv Zidever', 8, GREY);
  return new Header({ children: [new Paragraph({ alignment: 'right', children })] });
}

function footer({ footerText }: Payload): Footer {
  const pages = ['第 ', PageNumber.CURRENT, ' 页 / 共 ', PageNumber.TOTAL_PAGES, ' 页'];
  const children = [
    ...runs(footerText || '本文档由 Kiv AI 专家生成  —  ', 8, GREY),
    ...pages.map((part) => new TextRun({ ...runStyle(8, GREY), children: [part] })),
  ];
  return new Footer({ children: [new Paragraph({ alignment: 'center', children })] });
}

/** `data` is a `DocxPayload`. */
export async function generateDocx(data: unknown): Promise<Uint8Array> {
  const payload = checked(schema, data, 'Word 文档内容');
  const theme = themeOf(THEMES, payload.theme);
  const emptyLine = new Paragraph({ children: [new TextRun({ break: 1 })] });
  const hasHeadings = payload.sections.some(({ type }) => type === 'heading');
  const body = payload.sections.filter(({ type }) => hasHeadings || type !== 'toc');
  const children = [
    ...titleBlock(payload, theme),
    ...(payload.hasToc && hasHeadings ? [emptyLine, contents(), pageBreak()] : []),
    ...body.flatMap((entry) => sectionBlocks(entry, theme)),
  ];
  const creator = payload.author || 'Kiv Zidever';
  const document = new Document({
    creator,
    lastModifiedBy: creator,
    title: payload.title || 'Kiv 文档',
    description: '由 Kiv Zidever AI 专家生成',
    styles: { default: { document: { run: { font: FONT, language: { eastAsia: 'zh-CN' } } } } },
    // None: only Word knows them. Left to itself, the writer has Word ask about them at every opening.
    pageNumbers: () => ({ bookmarks: new Map() }),
    sections: [
      { headers: { default: header(payload) }, footers: { default: footer(payload) }, children },
    ],
  });
  return Packer.toBuffer(document);
}
