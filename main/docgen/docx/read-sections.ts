/*
 * Reads raw sections into ones with known fields. Whole answers are first divided into sections of
 * their own, and only then is each one read, so the number in a note counts the divided list.
 */
import * as z from 'zod/mini';
import { flag, number, rich, text } from '../payload.ts';
import { answerSections } from '../shared/answer-sections.ts';
import { field, readFields, type Note } from '../shared/fields.ts';
import { table } from '../shared/table.ts';

const FIELDS = {
  type: field('类型', text),
  text: field('文字', rich),
  level: field('级别', number),
  align: field('对齐', text),
  bold: field('加粗', flag),
  italic: field('斜体', flag),
  items: field('列表', z.array(rich)),
  start: field('起始编号', number),
  depth: field('层级', number),
  table: field('表格', table),
};
export type Section = ReturnType<typeof readFields<typeof FIELDS>>;

/** A heading or a table's rule: some agents put a whole answer into one paragraph. */
const HAS_BLOCKS = /^(#{1,6} |[ \t:|]*---[ \t:|-]*\|)/m;

function* withAnswers(sections: unknown[]): Generator {
  for (const section of sections) {
    // The empty object stands in for null just for this look at the fields. The section itself is
    // passed on unchanged, and `readFields` deals with whatever it is.
    const { type, text: content } = (section ?? {}) as { type?: unknown; text?: unknown };
    const isAnswer =
      typeof content === 'string' &&
      (type === 'markdown' || (type === 'paragraph' && HAS_BLOCKS.test(content)));
    if (isAnswer) yield* answerSections(content);
    else yield section;
  }
}

export const readSections = (sections: unknown[], note: Note): Section[] =>
  [...withAnswers(sections)].map((section, at) =>
    readFields(FIELDS, section, `第 ${at + 1} 段`, note),
  );
