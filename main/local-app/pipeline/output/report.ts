/*
 * Turns a datum into the sections of a Word document. `body` chooses the layout from what the
 * items are: chapters for answers and parsed files, bullets where some item is no record,
 * otherwise tables. The warnings go in front of it, in bold.
 */
import type { DocxPayload, DocxSection } from '#bridge/records/documents.ts';
import { hasFailed, hasFields, inputName, isParsedFile, normalizeToArray } from '../datum.ts';
import { columnsOf, fieldsOf, holdsAnswers, sectionsFor, type Content } from './content.ts';
import { valueText } from './value-text.ts';

const paragraph = (text: string): DocxSection => ({ type: 'paragraph', text });
const heading = (text: string): DocxSection => ({ type: 'heading', level: 1, text });
const linesOf = (text: string): DocxSection[] =>
  text
    .split(/\r?\n/)
    .filter((line) => line.trim())
    .map((line) => {
      // The name of a file, where several were joined into one text.
      const [, name] = /^=== (.+) ===$/.exec(line) ?? [];
      // A line such as `=== a.pdf ===` becomes the heading `a.pdf`; other lines are paragraphs,
      // and blank ones are already gone.
      return name ? heading(name) : paragraph(line);
    });

const table = (headers: string[], rows: string[][]): DocxSection => ({
  type: 'table',
  table: { headers, rows },
});

const recordTable = (record: Record<string, unknown>, names = Object.keys(record)): DocxSection =>
  table(
    ['项目', '内容'],
    names.map((name) => [name, valueText(record[name])]),
  );

/** Answers that came as JSON are shown by their fields. */
function answerSections(item: unknown, content: Content, above: number): DocxSection[] {
  const fields = hasFields(item) ? fieldsOf([item]) : [];
  if (hasFields(item) && fields.length > 0) return [recordTable(item, fields)];
  return sectionsFor(item, content, above);
}

function chapter(item: unknown, content: Content): DocxSection[] {
  const name = isParsedFile(item) ? item.fileName : inputName(item);
  // The name takes the top heading level, so the answer's own headings start one below it; without
  // a name they keep the top level.
  const text = isParsedFile(item)
    ? linesOf(item.text)
    : answerSections(item, content, name ? 1 : 0);
  return name ? [heading(name), ...text] : text;
}

/** An answer ends its page; what failed takes up one line, and no page of its own. */
const chapters = (items: unknown[], content: Content): DocxSection[] =>
  items.flatMap((item, at) => {
    // Of a failed, a finished and another finished item, only the second is followed by a break:
    // the first failed and the third is last, where a break would add an empty page.
    const goesOn = at === items.length - 1 || hasFailed(item);
    return goesOn
      ? chapter(item, content)
      : [...chapter(item, content), { type: 'pagebreak' as const }];
  });

function body(content: Content): DocxSection[] {
  const { datum } = content;
  if (typeof datum === 'string') return linesOf(datum);
  const items = normalizeToArray(datum);
  // Has to come before the record checks, since answers and parsed files are records too. An empty
  // list also ends here, as `every` holds for it, and gives no sections.
  if (holdsAnswers(items, content) || items.every(isParsedFile)) return chapters(items, content);
  const records = items.filter(hasFields);
  if (records.length < items.length) return [{ type: 'bullets', items: items.map(valueText) }];
  // Known columns mean rows of a user's table, so even a single row keeps its header line there.
  if (!content.columns && records.length === 1) return [recordTable(records[0]!)];
  const columns = columnsOf(records, content.columns);
  return [
    table(
      columns,
      records.map((record) => columns.map((name) => valueText(record[name]))),
    ),
  ];
}

/** The engine dates it today. */
export function buildDocxPayload(content: Content): DocxPayload {
  const { title, theme, warnings } = content;
  const notes = warnings.map((line) => ({ ...paragraph(`请注意：${line}`), bold: true }));
  // Kept apart from the notes, so that warnings do not count towards the table of contents: five
  // sections get none, six do.
  const sections = body(content);
  return {
    title,
    theme,
    author: 'Kiv AI 专家',
    hasToc: sections.length > 5,
    sections: [...notes, ...sections],
  };
}
