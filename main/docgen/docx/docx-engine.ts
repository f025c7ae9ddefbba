/*
 * Turns a payload into the bytes of a Word file. `readFields` takes the known fields,
 * `readSections` divides whole answers into sections, `withPageStarts` settles the page breaks,
 * and `sectionBlocks` makes the paragraphs and tables that follow the title block. Headings are
 * counted before the contents are decided on, because their number and levels determine whether
 * there are contents and how deep they go. What can't be read is reported through `note`; missing
 * sections stop the work with an error.
 */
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
import { isTraditional } from '../../support/values/simplified.ts';
import { flag, text, themeOf } from '../payload.ts';
import { field, readFields, type Note } from '../shared/fields.ts';
import { FONT, metaLine, today } from '../shared/text.ts';
import { contents, sectionBlocks } from './blocks.ts';
import { withPageStarts } from './page-starts.ts';
import { readSections } from './read-sections.ts';
import { GREY, points, runs, runStyle, THEMES, type Theme } from './style.ts';

/**
 * The Chinese names appear in the notes to the user. The sections stay `unknown` here, so that one
 * bad section doesn't cost the whole list.
 */
const FIELDS = {
  title: field('标题', text),
  subtitle: field('副标题', text),
  company: field('公司', text),
  author: field('作者', text),
  date: field('日期', text),
  theme: field('主题', text),
  hasToc: field('目录', flag),
  headerText: field('页眉', text),
  footerText: field('页脚', text),
  sections: field('正文', z.array(z.unknown())),
};
/** Longer contents, of some three pages, name the chapters only. */
const MOST_ENTRIES = 80;

type Payload = ReturnType<typeof readFields<typeof FIELDS>>;

function titleBlock({ title, subtitle, company, author, date }: Payload, theme: Theme) {
  // Distances are given in points: 100 before the title become 2000 twentieths.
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
  // With `||`, an empty text gives way to the next choice just as a missing one does.
  const children = runs(headerText || company || 'Kiv Zidever', 8, GREY);
  return new Header({ children: [new Paragraph({ alignment: 'right', children })] });
}

function footer({ footerText }: Payload, traditional: boolean): Footer {
  const page = traditional ? '頁' : '页';
  // The two `PageNumber` values become fields that Word fills in, which works only among the
  // `children` of a run, not in its `text`.
  const pages = ['第 ', PageNumber.CURRENT, ` ${page} / 共 `, PageNumber.TOTAL_PAGES, ` ${page}`];
  const usual = traditional ? '本文件由 Kiv AI 專家產生' : '本文档由 Kiv AI 专家生成';
  const children = [
    ...runs(footerText || `${usual}  —  `, 8, GREY),
    ...pages.map((part) => new TextRun({ ...runStyle(8, GREY), children: [part] })),
  ];
  return new Footer({ children: [new Paragraph({ alignment: 'center', children })] });
}

/** `data` is a `DocxPayload`. A section that can't be written leaves a line that says so. */
export async function generateDocx(
  data: unknown,
  note: Note = () => undefined,
): Promise<Uint8Array> {
  const payload = readFields(FIELDS, data, '文档', note);
  // An empty list passes and gives a document with its title block alone.
  if (!payload.sections) throw new Error('Word 文档内容不完整：缺少正文');
  const theme = themeOf(THEMES, payload.theme);
  const sections = readSections(payload.sections, note);
  const emptyLine = new Paragraph({ children: [new TextRun({ break: 1 })] });
  const headings = sections.filter(({ type }) => type === 'heading');
  const hasHeadings = headings.length > 0;
  const body = sections.filter(({ type }) => hasHeadings || type !== 'toc');
  const hasContents = payload.hasToc && hasHeadings;
  const hasChapters = headings.some(({ level = 1 }) => level === 1);
  // 81 headings with a chapter among them list level 1 alone, 80 still list three levels. Without
  // any chapter the range stays wide, or the contents would be empty.
  const levels = headings.length > MOST_ENTRIES && hasChapters ? '1-1' : '1-3';
  // The break after the contents goes through `withPageStarts` too, so a heading or paragraph that
  // opens the body starts the new page itself.
  const children = [
    ...titleBlock(payload, theme),
    ...(hasContents ? [emptyLine, contents(levels)] : []),
    ...withPageStarts(hasContents ? [{ type: 'pagebreak' }, ...body] : body).flatMap((entry) =>
      sectionBlocks(entry, { theme, levels, note }),
    ),
  ];
  const creator = payload.author || 'Kiv Zidever';
  // The title and the first 20 sections, as they came, are enough to tell the script; it decides
  // the footer's wording and the language set for East Asian text.
  const beginning = JSON.stringify([payload.title, payload.sections.slice(0, 20)]);
  const traditional = isTraditional(beginning);
  const eastAsia = traditional ? 'zh-HK' : 'zh-CN';
  const document = new Document({
    creator,
    lastModifiedBy: creator,
    title: payload.title || 'Kiv 文档',
    description: '由 Kiv Zidever AI 专家生成',
    styles: { default: { document: { run: { font: FONT, language: { eastAsia } } } } },
    // None: only Word knows them. Left to itself, the writer has Word ask about them at every opening.
    pageNumbers: () => ({ bookmarks: new Map() }),
    sections: [
      {
        headers: { default: header(payload) },
        footers: { default: footer(payload, traditional) },
        children,
      },
    ],
  });
  return Packer.toBuffer(document);
}
