import { Tab, TextRun } from 'docx';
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

/** The font is named for each script, or Chinese falls back to whatever the reader has. */
export const runStyle = (size: number, color: string) => ({
  font: { ascii: FONT, hAnsi: FONT, eastAsia: FONT, cs: FONT },
  size: size * 2,
  color,
});

/** Word takes line feeds and tabs inside a text for spaces; they have to be elements of their own. */
export function runs(
  text: string,
  size: number,
  color: string,
  emphasis: { bold?: boolean; italics?: boolean } = {},
): TextRun[] {
  const style = { ...runStyle(size, color), ...emphasis };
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
