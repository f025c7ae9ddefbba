import { readFormulas } from './formulas.ts';
import type { Tree } from './tree.ts';

type Node = Tree['children'][number];
type Parent = Extract<Node, { children: unknown[] }> | Tree;

/** Answers use these for looks only; the words between them count. */
const TAGS = /<\/?(?:b|big|center|div|em|font|i|ins|mark|p|s|small|span|strong|u)(?:\s[^<>]*)?>/gi;
const LINE_END = /<br\s*\/?>[ \t]*\n?|\n/i;
/** Chinese goes on behind an address without a blank. */
const NOT_IN_ADDRESS = /[^!-~].*$/su;

function* linesOf(value: string): Generator<Node> {
  for (const [index, line] of readFormulas(value).replace(TAGS, '').split(LINE_END).entries()) {
    if (index > 0) yield { type: 'break' };
    if (line) yield { type: 'text', value: line };
  }
}

/** A source, as answers call it. In brackets: "50,000[1]" is no 50,0001. */
function sourceOf(number: string, named: Set<string>): Node {
  const text = { type: 'text', value: `[${number}]` } as const;
  return named.has(number)
    ? {
        type: 'linkReference',
        referenceType: 'shortcut',
        identifier: number,
        children: [text],
      }
    : text;
}

function* tidied(node: Node, named: Set<string>, before?: Node): Generator<Node> {
  if (node.type === 'text') {
    yield* linesOf(node.value);
    return;
  }
  const [words] = node.type === 'link' || node.type === 'linkReference' ? node.children : [];
  if (node.type === 'linkReference' && words?.type === 'text') {
    // "[1][2]" are two sources, and no words with their address.
    const numbers = [...(node.referenceType === 'full' ? [words.value] : []), node.identifier];
    if (numbers.every((number) => /^\d+$/.test(number))) {
      yield* numbers.map((number) => sourceOf(number, named));
      return;
    }
  }
  // Behind a text it is a source, too, but for 第[47](https://…)条.
  const isSource = before && !(before.type === 'text' && before.value.endsWith('第'));
  if (isSource && words?.type === 'text' && /^\d{1,3}$/.test(words.value)) {
    words.value = `[${words.value}]`;
  }
  const rest =
    node.type === 'link' && words?.type === 'text' && node.url.endsWith(words.value)
      ? NOT_IN_ADDRESS.exec(words.value)?.[0]
      : undefined;
  if (node.type === 'link' && words?.type === 'text' && rest) {
    words.value = words.value.slice(0, -rest.length);
    node.url = node.url.slice(0, -rest.length);
    yield node;
    yield { type: 'text', value: rest };
    return;
  }
  if ('children' in node) tidyIn(node, named);
  yield node;
}

function tidyIn(parent: Parent, named: Set<string>): void {
  parent.children = (parent.children as Node[]).flatMap((node, at, all) => [
    ...tidied(node, named, all[at - 1]),
  ]) as never;
}

/** A line break is one, and an address ends where its signs do. */
export function tidyTexts(tree: Tree): void {
  const names = tree.children.flatMap((node) =>
    node.type === 'definition' ? node.identifier : [],
  );
  tidyIn(tree, new Set(names));
}
