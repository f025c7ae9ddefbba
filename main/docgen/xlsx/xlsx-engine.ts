import ExcelJS from 'exceljs';
import * as z from 'zod/mini';
import { checked } from '../../support/values/checked.ts';
import { properties, themeOf } from '../payload.ts';
import { cutTo } from './cells.ts';
import { joinRowsEarly } from './join-rows.ts';
import { fillSheet, sheetEntry } from './sheet.ts';
import { rowStyles, THEMES } from './style.ts';

joinRowsEarly();

const schema = z.object({ ...properties, sheets: z.array(sheetEntry) });

const LONGEST_NAME = 31;

/** A name that Excel takes, and adds it to those that are taken. */
function sheetName(wanted: string, position: number, taken: Set<string>): string {
  const clean = wanted.replaceAll(/[:\\/?*[\]\n\t]/g, '_').replaceAll(/_(?=x[0-9a-f]{4}_)/gi, '-');
  for (let count = 1; ; count += 1) {
    const suffix = count > 1 ? ` (${count})` : '';
    const stem = cutTo(clean, LONGEST_NAME - suffix.length).replaceAll(/^[' ]+|[' ]+$/g, '');
    const name = (stem || `Sheet${position}`) + suffix;
    if (taken.has(name.toLowerCase())) continue;
    taken.add(name.toLowerCase());
    return name;
  }
}

function frozenView(rows = 1, columns = 0): Partial<ExcelJS.WorksheetView>[] {
  const [ySplit, xSplit] = [rows, columns].map((count) =>
    Math.min(Math.max(Math.floor(count), 0), 1000),
  );
  return ySplit || xSplit ? [{ state: 'frozen', xSplit, ySplit }] : [];
}

/** `data` is an `XlsxPayload`. */
export async function generateXlsx(data: unknown): Promise<Uint8Array> {
  const payload = checked(schema, data, 'Excel 工作簿内容');
  const styles = rowStyles(themeOf(THEMES, payload.theme));
  const workbook = new ExcelJS.Workbook();
  workbook.creator = payload.author || 'Kiv Zidever';
  workbook.lastModifiedBy = workbook.creator;
  workbook.company = payload.company || 'Kiv';
  workbook.created = new Date();
  if (payload.title) workbook.title = payload.title;

  // Excel keeps this name for itself.
  const taken = new Set(['history']);
  for (const [index, entry] of payload.sheets.entries()) {
    const sheet = workbook.addWorksheet(sheetName(entry.name ?? '', index + 1, taken), {
      properties: { defaultRowHeight: 22 },
      views: frozenView(entry.freezeRow, entry.freezeCol),
    });
    fillSheet(sheet, entry, styles);
  }
  // Excel refuses a workbook without a sheet.
  if (payload.sheets.length === 0) workbook.addWorksheet('Sheet1');
  return new Uint8Array(await workbook.xlsx.writeBuffer());
}
