/*
 * Makes a workbook's bytes from an unchecked payload. The fields are read first, then each entry
 * becomes a sheet with a unique name, and the parts are zipped with one style book shared by all
 * sheets.
 */
import * as z from 'zod/mini';
import { text, themeOf } from '../payload.ts';
import { field, readFields, type Note } from '../shared/fields.ts';
import { zipParts } from '../../support/files/zip.ts';
import { cutTo } from './cells.ts';
import { readSheet } from './sheet.ts';
import { styleBook, THEMES } from './style.ts';
import { workbookParts } from './workbook-parts.ts';

const PAYLOAD = {
  title: field('标题', text),
  company: field('公司', text),
  author: field('作者', text),
  theme: field('主题', text),
  sheets: field('工作表', z.array(z.unknown())),
};

const LONGEST_NAME = 31;

/** A name that Excel takes, and adds it to those that are taken. */
function sheetName(wanted: string, position: number, taken: Set<string>): string {
  // The second step changes "_x0041_" to "-x0041_", as Excel would read the first as the letter A.
  const clean = wanted.replaceAll(/[:\\/?*[\]\n\t]/g, '_').replaceAll(/_(?=x[0-9a-f]{4}_)/gi, '-');
  for (let count = 1; ; count += 1) {
    const suffix = count > 1 ? ` (${count})` : '';
    // The suffix is taken off the limit beforehand: " (2)" leaves 27. Trimming comes after the
    // cut, which may itself bare a space or an apostrophe at the end.
    const stem = cutTo(clean, LONGEST_NAME - suffix.length).replaceAll(/^[' ]+|[' ]+$/g, '');
    const name = (stem || `Sheet${position}`) + suffix;
    // Names are compared in lower case, as Excel tells none apart by case.
    if (taken.has(name.toLowerCase())) continue;
    taken.add(name.toLowerCase());
    return name;
  }
}

/** `data` is an `XlsxPayload`. */
export async function generateXlsx(
  data: unknown,
  note: Note = () => undefined,
): Promise<Uint8Array> {
  const { sheets: given, theme, ...facts } = readFields(PAYLOAD, data, '工作簿', note);
  // An empty list passes this check; only a missing or unreadable one stops the work.
  if (!given) throw new Error('Excel 工作簿内容不完整：缺少工作表');
  // Excel keeps this name for itself.
  const taken = new Set(['history']);
  // Excel refuses a workbook without a sheet.
  const sheets = (given.length > 0 ? given : [{}]).map((entry, index) => {
    const sheet = readSheet(entry, index + 1, note);
    return { ...sheet, name: sheetName(sheet.name, index + 1, taken) };
  });
  return zipParts(workbookParts(sheets, facts, styleBook(themeOf(THEMES, theme))));
}
