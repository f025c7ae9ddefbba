import 'katex/dist/katex.min.css';
import type { Options } from 'react-markdown';
import rehypeKatex from 'rehype-katex';
import remarkMath from 'remark-math';

type Plugins = NonNullable<Options['remarkPlugins']>;

/** One dollar is money; formulas stand between two. */
export const remarkPlugins: Plugins = [[remarkMath, { singleDollarTextMath: false }]];
export const rehypePlugins: Plugins = [
  [rehypeKatex, { trust: false, maxExpand: 500, strict: false }],
];
