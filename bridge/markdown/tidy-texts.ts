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

function* tidied(node: Node): Generator<Node> {
  if (node.type === 'text') {
    yield* linesOf(node.value);
    return;
  }
  const isNumber = node.type === 'linkReference' && /^\d+$/.test(node.identifier);
  if (isNumber && node.referenceType === 'shortcut') {
    // "50,000[1]" is no 50,0001.
    node.children = [{ type: 'text', value: `[${node.identifier}]` }];
  }
  const [words] = node.type === 'link' ? node.children : [];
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
  if ('children' in node) tidyTexts(node);
  yield node;
}

/** A line break is one, and an address ends where its signs do. */
export function tidyTexts(parent: Parent): void {
  parent.children = (parent.children as Node[]).flatMap((node) => [...tidied(node)]) as never;
}
