/*
 * Yields the parts of an xlsx package one by one, as pairs of a path and its content. The fixed
 * parts tell Excel which files there are and how they refer to each other; the sheets follow, and
 * the styles end the row. The parts agree only through the order of `sheets`: the path, the
 * relationship id and the sheet id of a sheet are all worked out from its index, so the same array
 * has to go into each of them.
 */
import { escapeXml } from '../shared/text.ts';
import type { Part } from '../../support/files/zip.ts';
import type { Sheet } from './sheet.ts';
import { sheetXml } from './sheet-xml.ts';
import type { StyleBook } from './style.ts';

interface Facts {
  title?: string;
  author?: string;
  company?: string;
}

const MAIN = 'http://schemas.openxmlformats.org/spreadsheetml/2006/main';
const OFFICE = 'http://schemas.openxmlformats.org/officeDocument/2006';
const PACKAGE = 'http://schemas.openxmlformats.org/package/2006';
const SPREADSHEET = 'application/vnd.openxmlformats-officedocument.spreadsheetml';

/**
 * Index 0 gives "worksheets/sheet1.xml". The path is relative to "xl/", as the workbook's
 * relationships need it; the other users put "xl/" in front.
 */
const sheetPath = (at: number): string => `worksheets/sheet${at + 1}.xml`;

const contentTypes = (sheets: Sheet[]): string => {
  const types = [
    ['xl/workbook.xml', `${SPREADSHEET}.sheet.main+xml`],
    ['xl/styles.xml', `${SPREADSHEET}.styles+xml`],
    ...sheets.map((_, at) => [`xl/${sheetPath(at)}`, `${SPREADSHEET}.worksheet+xml`]),
    ['docProps/core.xml', 'application/vnd.openxmlformats-package.core-properties+xml'],
    ['docProps/app.xml', 'application/vnd.openxmlformats-officedocument.extended-properties+xml'],
  ].map(([name, type]) => `<Override PartName="/${name}" ContentType="${type}"/>`);
  return (
    `<Types xmlns="${PACKAGE}/content-types">` +
    '<Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>' +
    `${types.join('')}</Types>`
  );
};

/**
 * Ids follow the order of the targets, from rId1 on. `workbookXml` counts on this, so the sheets
 * have to come first in the workbook's list.
 */
const relationships = (targets: [type: string, target: string][]): string =>
  `<Relationships xmlns="${PACKAGE}/relationships">${targets
    .map(
      ([type, target], at) => `<Relationship Id="rId${at + 1}" Type="${type}" Target="${target}"/>`,
    )
    .join('')}</Relationships>`;

/** The header is repeated on each printed page. Excel finds a filter's list by a name that it hides. */
function namesFor({ name, rows, filter, frozen }: Sheet, at: number): string[] {
  // Within a quoted sheet name an apostrophe is written twice: "甲's" becomes '甲''s'.
  const sheet = `'${escapeXml(name.replaceAll("'", "''"))}'`;
  // Defined names need absolute references. In the replacement `$$` stands for one dollar sign, so
  // "A1:C11" becomes "$A$1:$C$11".
  const range = filter?.replaceAll(/([A-Z]+)(\d+)/g, '$$$1$$$2');
  // `localSheetId` counts from 0, unlike `sheetId` in `workbookXml`. Even with no frozen rows the
  // first row is repeated in print, as "$1:$1"; two frozen rows give "$1:$2".
  return [
    ...(range
      ? [
          `<definedName name="_xlnm._FilterDatabase" localSheetId="${at}" hidden="1">${sheet}!${range}</definedName>`,
        ]
      : []),
    ...(rows.length > 0
      ? [
          `<definedName name="_xlnm.Print_Titles" localSheetId="${at}">${sheet}!$1:$${Math.max(frozen.rows, 1)}</definedName>`,
        ]
      : []),
  ];
}

function workbookXml(sheets: Sheet[]): string {
  // `flatMap` hands over the index as second argument, which `namesFor` takes as the sheet's
  // position.
  const names = sheets.flatMap(namesFor);
  const list = sheets.map(({ name }, at) => {
    // The name stands in an attribute here, where a double quote would end it early.
    const quoted = escapeXml(name).replaceAll('"', '&quot;');
    return `<sheet name="${quoted}" sheetId="${at + 1}" r:id="rId${at + 1}"/>`;
  });
  return (
    `<workbook xmlns="${MAIN}" xmlns:r="${OFFICE}/relationships"><sheets>${list.join('')}</sheets>` +
    `${names.length > 0 ? `<definedNames>${names.join('')}</definedNames>` : ''}</workbook>`
  );
}

function coreXml({ title, author }: Facts): string {
  // `||` lets an empty author fall back to the default too.
  const creator = escapeXml(author || 'Kiv Zidever');
  // The first 19 characters end with the seconds; the milliseconds are dropped and the Z for UTC
  // is put back.
  const now = `${new Date().toISOString().slice(0, 19)}Z`;
  return (
    `<cp:coreProperties xmlns:cp="${PACKAGE}/metadata/core-properties" xmlns:dc="http://purl.org/dc/elements/1.1/"` +
    ' xmlns:dcterms="http://purl.org/dc/terms/" xmlns:xsi="http://www.w3.org/2001/XMLSchema-instance">' +
    `${title ? `<dc:title>${escapeXml(title)}</dc:title>` : ''}<dc:creator>${creator}</dc:creator>` +
    `<cp:lastModifiedBy>${creator}</cp:lastModifiedBy>` +
    `<dcterms:created xsi:type="dcterms:W3CDTF">${now}</dcterms:created></cp:coreProperties>`
  );
}

/** The files within a workbook. The styles come last: each sheet adds the looks that it uses. */
export function* workbookParts(
  sheets: Sheet[],
  facts: Facts,
  styles: StyleBook,
): Generator<[name: string, part: Part]> {
  const part = (name: string, xml: string): [string, string[]] => [
    name,
    [`<?xml version="1.0" encoding="UTF-8" standalone="yes"?>\n${xml}`],
  ];
  yield part('[Content_Types].xml', contentTypes(sheets));
  yield part(
    '_rels/.rels',
    relationships([
      [`${OFFICE}/relationships/officeDocument`, 'xl/workbook.xml'],
      [`${PACKAGE}/relationships/metadata/core-properties`, 'docProps/core.xml'],
      [`${OFFICE}/relationships/extended-properties`, 'docProps/app.xml'],
    ]),
  );
  yield part('docProps/core.xml', coreXml(facts));
  yield part(
    'docProps/app.xml',
    `<Properties xmlns="${OFFICE}/extended-properties"><Application>Kiv Zidever</Application>` +
      `<Company>${escapeXml(facts.company || 'Kiv')}</Company></Properties>`,
  );
  yield part('xl/workbook.xml', workbookXml(sheets));
  // The sheets come first, so that their ids match those in `workbookXml`. With two sheets they
  // are rId1 and rId2, and the styles get rId3.
  yield part(
    'xl/_rels/workbook.xml.rels',
    relationships([
      ...sheets.map((_, at): [string, string] => [
        `${OFFICE}/relationships/worksheet`,
        sheetPath(at),
      ]),
      [`${OFFICE}/relationships/styles`, 'styles.xml'],
    ]),
  );
  for (const [at, sheet] of sheets.entries())
    yield [`xl/${sheetPath(at)}`, sheetXml(sheet, styles)];
  // As this is a generator, `toXml` runs only when the consumer asks for this last part. The
  // content of the sheets has to be worked out by then, or looks would be missing from the list.
  yield part('xl/styles.xml', styles.toXml());
}
