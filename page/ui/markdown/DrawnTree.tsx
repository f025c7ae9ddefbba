import ReactMarkdown, { defaultUrlTransform, type Components } from 'react-markdown';
import type { Tree } from '#bridge/markdown/tree.ts';
import { addCaret, tidy } from './tidy.ts';

/**
 * Drops addresses that could run something, and those within the text: "#" belongs to the program's screens.
 * The program's own addresses are for the link's renderer to judge.
 */
const safeAddress = (url: string, attribute: string) =>
  /^kiv:/i.test(url) || (attribute === 'src' && /^data:image\//i.test(url))
    ? url
    : (!url.startsWith('#') && defaultUrlTransform(url)) || undefined;

/** The text was read before; what is left is to draw it. */
function given(this: { parser?: unknown }, tree: Tree): void {
  this.parser = () => tree;
}

interface DrawnTreeProps {
  tree: Tree;
  caret?: boolean;
  components: Components;
}

export const DrawnTree = ({ tree, caret = false, components }: DrawnTreeProps) => (
  <ReactMarkdown
    remarkPlugins={[[given, tree]]}
    rehypePlugins={caret ? [tidy, addCaret] : [tidy]}
    components={components}
    urlTransform={safeAddress}
  />
);
