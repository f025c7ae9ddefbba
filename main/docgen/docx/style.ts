import {
  ExternalHyperlink,
  FootnoteReferenceRun,
  Paragraph,
  Tab,
  TextRun,
  type IRunOptions,
  type ParagraphChild,
} from 'docx';
import type { RichText, TextRun as Run } from '#bridge/records/documents.ts';
import { hostBehind } from '#bridge/rules/link-host.ts';
import { FONT } from '../shared/text.ts';

const theme = (
  heading: string,
  accent: string,
  text: string,
  tableBg: string,
  tableBorder: string,
) => ({ heading, accent, text, tableBg, tableBorder });
export type Theme = ReturnType<typeof theme>;

export const THEMES = {
  default: theme('2F5496', '4472C4', '333333', 'D9E2F3', '8EAADB'),
  legal: theme('2C3E50', '34495E', '2C3E50', 'ECF0F1', 'BDC3C7'),
  finance: theme('1F4E79', '2E75B6', '1F1F1F', 'E2EFDA', 'A9D18E'),
  kiv: theme('4F46E5', '6366F1', '1E293B', 'EEF2FF', 'A5B4FC'),
};

export const GREY = '999999';

/** Word counts distances in twentieths of a point. */
export const points = (count: number): number => count * 20;

const LINK = '0563C1';

/** The font is named for each script, or Chinese falls back to whatever the reader has. */
const fontOf = (latin: string) => ({ ascii: latin, hAnsi: latin, eastAsia: FONT, cs: FONT });
const codeFont = fontOf('Consolas');

export const runStyle = (size: number, color: string) => ({
  font: fontOf(FONT),
  size: size * 2,
  color,
});

interface Emphasis {
  bold?: boolean;
  italics?: boolean;
}

/** Word takes line feeds and tabs inside a text for spaces; they have to be elements of their own. */
function plainRuns(text: string, style: IRunOptions): TextRun[] {
  return text
    .split('\n')
    .flatMap((line, index) =>
      line
        .split('\t')
        .flatMap((part, at) => [
          ...(at > 0 ? [new TextRun({ ...style, children: [new Tab()] })] : []),
          new TextRun({ ...style, text: part, break: index > 0 && at === 0 ? 1 : 0 }),
        ]),
    );
}

/** Others could run something, or lead to a file of the writer's machine. */
const isAddress = (link = ''): boolean => /^(https?:\/\/|mailto:)/i.test(link);

/** Behind an address that isn't the link's own, whose words may be several runs. */
function withHosts(all: Run[]): Run[] {
  let words = '';
  return all.map((run, at) => {
    words += run.text;
    if (run.link && run.link === all[at + 1]?.link) return run;
    const host = run.link && hostBehind(words, run.link);
    words = '';
    return host ? { ...run, text: `${run.text}（${host}）` } : run;
  });
}

export function runs(
  text: RichText,
  size: number,
  color: string,
  emphasis: Emphasis = {},
): ParagraphChild[] {
  const style = { ...runStyle(size, color), ...emphasis };
  if (typeof text === 'string') return plainRuns(text, style);
  return withHosts(text).flatMap((run): ParagraphChild[] => {
    const own = plainRuns(run.text, {
      ...style,
      bold: run.bold || emphasis.bold,
      italics: run.italic || emphasis.italics,
      strike: run.strike,
      ...(run.code && { font: codeFont }),
      ...(isAddress(run.link) && { style: 'Hyperlink', color: LINK }),
    });
    const words = isAddress(run.link)
      ? [new ExternalHyperlink({ link: run.link!, children: own })]
      : own;
    return run.note ? [...words, noteMark(run.note)] : words;
  });
}

const noteMark = (note: string): FootnoteReferenceRun =>
  new FootnoteReferenceRun({
    children: [new Paragraph({ children: plainRuns(` ${note}`, runStyle(9, GREY)) })],
  });
