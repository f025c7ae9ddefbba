import type { DocxPayload, DocxSection } from '#bridge/records/documents.ts';
import { inputName, normalizeToArray, prettyJson, textIn } from '../datum.ts';
import { answerOrError, holdsAnswers, type Content } from './content.ts';

const linesOf = (text: string): string[] => text.split(/\r?\n/).filter((line) => line.trim());
const paragraph = (text: string): DocxSection => ({ type: 'paragraph', text });

function sectionOf(line: string): DocxSection {
  const [, marker, text = ''] = /^(#{1,3}|[-*]) \s*(.*)/s.exec(line) ?? [];
  if (!marker) return paragraph(line);
  if (marker.startsWith('#')) return { type: 'heading', level: marker.length, text };
  return { type: 'bullets', items: [text] };
}

function chapter(item: unknown): DocxSection[] {
  const sections = linesOf(answerOrError(item)).map(sectionOf);
  const name = inputName(item);
  if (name) sections.unshift({ type: 'heading', level: 2, text: name });
  if (textIn(item, 'answer')) sections.push({ type: 'pagebreak' });
  return sections;
}

function body(content: Content): DocxSection[] {
  const { datum } = content;
  const items = normalizeToArray(datum);
  if (holdsAnswers(items, content)) return items.flatMap(chapter);
  return (typeof datum === 'string' ? linesOf(datum) : [prettyJson(datum)]).map(paragraph);
}

/** The engine dates it today. */
export function buildDocxPayload(content: Content): DocxPayload {
  const { title, theme, warnings } = content;
  const notes = warnings.map((line) => ({ ...paragraph(`请注意：${line}`), bold: true }));
  const sections = body(content);
  return {
    title,
    theme,
    author: 'Kiv AI 专家',
    hasToc: sections.length > 5,
    sections: [...notes, ...sections],
  };
}
