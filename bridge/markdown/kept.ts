import type { Extension } from 'mdast-util-from-markdown';
import type { Tree } from './tree.ts';

type ListItem = Extract<Tree['children'][number], { type: 'listItem' }>;

interface Numbered {
  data?: { hProperties: { value: number } };
}

/** The number that an item goes by, which the screen shows as its `value`. */
export const numberOf = (item: ListItem): number | undefined =>
  (item as Numbered).data?.hProperties.value;

/** What the parser would drop. */
export const kept: Extension = {
  exit: {
    // "3. … 5. …" are clauses of a law. Only a list of nothing but "1." is counted.
    listItemValue(token) {
      const [list, item] = this.stack.slice(-2) as [Tree, ListItem];
      const before = list.children.at(-2) as ListItem | undefined;
      const value = Math.max(
        Number(this.sliceSerialize(token)),
        before ? (numberOf(before) ?? 0) + 1 : 0,
      );
      (item as Numbered).data = { hProperties: { value } };
    },
    // In a journal entry, what is credited stands further in than what is debited.
    linePrefix(token) {
      const place = this.stack.at(-1)!;
      const paragraph = this.stack.findLast(({ type }) => type === 'paragraph');
      const last = 'children' in place ? place.children.at(-1) : undefined;
      if (!paragraph?.position || (last?.type !== 'text' && last?.type !== 'break')) return;
      const begins = token.start.column + this.sliceSerialize(token, true).length;
      const value = ' '.repeat(Math.max(0, begins - paragraph.position.start.column));
      if (last.type === 'text') last.value += value;
      else if (value) {
        this.enter({ type: 'text', value }, token);
        this.exit(token);
      }
    },
    // "\\server\合同"
    characterEscape(token) {
      const parent = this.stack.at(-1)!;
      const text = 'children' in parent ? parent.children.at(-1) : undefined;
      if (text?.type === 'text' && this.sliceSerialize(token) === '\\\\') text.value += '\\';
    },
  },
};
