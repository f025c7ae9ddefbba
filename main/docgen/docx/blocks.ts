/*
 * Turns the sections of a document into docx blocks. sectionBlocks is the way in: it passes an
 * entry to blocksOf, which picks a builder by type, and puts a placeholder paragraph where that
 * fails. The builders take fonts and colors from the theme, and several share inList, so that what
 * belongs to a list lines up with its items. A section may give no block, one or several, hence
 * the arrays.
 */
import { PageBreak, Paragraph, TableOfContents, type FileChild } from 'docx';
import { plain } from '#bridge/markdown/plain-lines.ts';
import type { Note } from '../shared/fields.ts';
import type { PlacedSection } from './page-starts.ts';
import type { Section } from './read-sections.ts';
import { points, runs, type Theme } from './style.ts';
import { tableBlocks } from './table.ts';

/**
 * Indents are in twentieths of a point: 720 is half an inch, 480 a third.
 */
const LIST_INDENT = 720;
const DEEPER = 480;
/**
 * Word knows the list levels 0 to 8. Deeper bullets stay at level 8 while their indent goes on
 * growing.
 */
const DEEPEST_BULLET = 8;

const HEADINGS = [
  { heading: 'Heading1', size: 18, before: 20 },
  { heading: 'Heading2', size: 15, before: 15 },
  { heading: 'Heading3', size: 13, before: 15 },
] as const;
const OTHER_HEADING = { heading: 'Heading1', size: 15, before: 15 } as const;

const pageBreak = (): Paragraph => new Paragraph({ children: [new PageBreak()] });

/** Its entries lead to their chapters; the page numbers come when the reader has Word update them. */
export const contents = (levels: string): TableOfContents =>
  new TableOfContents('目录', { hyperlink: true, headingStyleRange: levels, tabLeader: 'none' });

/**
 * Levels count from 1, and one past 3 finds no entry and takes OTHER_HEADING. keepNext holds the
 * heading on the same page as the block after it.
 */
function headingBlock(
  { text: content = '', level = 1, startsPage }: PlacedSection,
  theme: Theme,
): Paragraph {
  const { heading, size, before } = HEADINGS[level - 1] ?? OTHER_HEADING;
  return new Paragraph({
    heading,
    keepNext: true,
    pageBreakBefore: startsPage,
    spacing: { before: points(before), after: points(10) },
    children: runs(content, size, theme.heading, { bold: true }),
  });
}

/** What stands inside of a list begins where its items' words do. */
const inList = (depth = 0) =>
  depth > 0 ? { left: LIST_INDENT + DEEPER * (depth - 1) } : undefined;

/**
 * With the 'auto' rule 240 is a single line, so 360 sets one and a half.
 */
const paragraphBlock = (
  { text: content = '', align, bold, italic, depth, startsPage }: PlacedSection,
  theme: Theme,
) =>
  new Paragraph({
    alignment: align === 'center' || align === 'right' ? align : 'left',
    indent: inList(depth),
    pageBreakBefore: startsPage,
    spacing: { line: 360, lineRule: 'auto', after: points(10) },
    children: runs(content, 12, theme.text, { bold, italics: italic }),
  });

/**
 * The quote's own 12 points come on top of the list's indent, or of 0 outside of a list, where
 * inList gives undefined.
 */
const quoteBlock = ({ text: content = '', depth }: Section, theme: Theme) =>
  new Paragraph({
    indent: { left: (inList(depth)?.left ?? 0) + points(12) },
    border: { left: { style: 'single', size: 18, space: 8, color: theme.tableBorder } },
    spacing: { line: 340, lineRule: 'auto', after: points(10) },
    children: runs(content, 11, theme.text),
  });

const codeBlock = ({ text: content = '', depth }: Section, theme: Theme) =>
  new Paragraph({
    indent: inList(depth),
    shading: { type: 'clear', color: 'auto', fill: 'F5F5F5' },
    spacing: { after: points(10) },
    children: runs([{ text: plain(content), code: true }], 10, theme.text),
  });

const ruleBlock = (theme: Theme) =>
  new Paragraph({
    border: { bottom: { style: 'single', size: 4, space: 1, color: theme.tableBorder } },
    spacing: { after: points(10) },
  });

/**
 * Numbers are written out as text, start plus position, so a list can go on at 4 after an
 * interruption without Word's numbering. Bullets use Word's levels; at depth 1 their words begin
 * at 720 + 480 = 1200, just where inList(2) puts a paragraph inside of them.
 */
function listBlocks({ type, items = [], start = 1, depth = 0 }: Section, theme: Theme) {
  const isNumbered = type === 'numbered';
  return items.map((item, index) => {
    return new Paragraph({
      bullet: isNumbered ? undefined : { level: Math.min(depth, DEEPEST_BULLET) },
      indent: isNumbered ? inList(depth) : { left: LIST_INDENT + DEEPER * depth, hanging: 360 },
      spacing: { line: 340, lineRule: 'auto', after: points(6) },
      children: [
        ...(isNumbered ? runs(`${start + index}. `, 11, theme.text) : []),
        ...runs(item, 11, theme.text),
      ],
    });
  });
}

/**
 * A missing or unknown type and a table without data give no block and raise no error, so no
 * placeholder appears for them.
 */
function blocksOf(entry: PlacedSection, theme: Theme, levels: string): FileChild[] {
  switch (entry.type ?? '') {
    case 'heading':
      return [headingBlock(entry, theme)];
    case 'paragraph':
      return [paragraphBlock(entry, theme)];
    case 'quote':
      return [quoteBlock(entry, theme)];
    case 'code':
      return [codeBlock(entry, theme)];
    case 'bullets':
    case 'numbered':
      return listBlocks(entry, theme);
    case 'table':
      return entry.table ? tableBlocks(entry.table, theme) : [];
    case 'rule':
      return [ruleBlock(theme)];
    case 'pagebreak':
      return [pageBreak()];
    case 'toc':
      return [contents(levels)];
    default:
      return [];
  }
}

/** What can't be written costs the document no more than itself. */
export function sectionBlocks(
  entry: PlacedSection,
  { theme, levels, note }: { theme: Theme; levels: string; note: Note },
): FileChild[] {
  // blocksOf finishes its array before anything is returned, so a list that fails at its third
  // item leaves no half list behind.
  try {
    return blocksOf(entry, theme, levels);
  } catch {
    note('有一段内容未能写入文档');
    return [paragraphBlock({ text: '（此处有一段内容未能写入）' }, theme)];
  }
}
