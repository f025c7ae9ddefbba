/*
 * Takes the tree's type from the parser's own return type, so the two can't drift apart.
 */
import type { fromMarkdown } from 'mdast-util-from-markdown';

export type Tree = ReturnType<typeof fromMarkdown>;
