import { fromMarkdown, type Options } from 'mdast-util-from-markdown';
import { gfmFromMarkdown } from 'mdast-util-gfm';
import { cjkFriendlyExtension } from 'micromark-extension-cjk-friendly';
import { gfm } from 'micromark-extension-gfm';
import { clock } from './clock.ts';
import { kept } from './kept.ts';
import { onlyWhereMeant } from './marks.ts';
import { tidyTexts } from './tidy-texts.ts';
import type { Tree } from './tree.ts';

type Syntax = NonNullable<Options['extensions']>[number];

/** The parser's constructs go by the code of their first sign. */
const MARKS = Array.from('*_~', (mark) => mark.charCodeAt(0));

const restricted = ({ text = {}, ...others }: Syntax): Syntax => ({
  ...others,
  text: {
    ...text,
    ...Object.fromEntries(
      MARKS.filter((code) => text[code]).map((code) => [
        code,
        [text[code]!].flat().map(onlyWhereMeant),
      ]),
    ),
  },
});

/** How answers, reports and letters are read, on the screen as in a document. */
export const answerSyntax = {
  extensions: [
    restricted(gfm({ singleTilde: false })),
    restricted(cjkFriendlyExtension()),
    clock,
    // A paragraph that begins with blanks is no code, a line above "---" no heading, and "<甲方>" no element.
    { disable: { null: ['codeIndented', 'setextUnderline', 'htmlFlow', 'htmlText'] } },
  ],
  mdastExtensions: [...gfmFromMarkdown(), kept, { transforms: [tidyTexts] }],
} satisfies Options;

export const parseAnswer = (markdown: string): Tree => fromMarkdown(markdown, answerSyntax);

const BLOCKS =
  'blockQuote list headingAtx thematicBreak codeFenced definition table gfmFootnoteDefinition';
const inlineOnly = { disable: { null: BLOCKS.split(' ') } };

/** A single line of text, such as a list item or a cell, which is no list itself though it may begin like one. */
export const parseLine = (markdown: string): Tree =>
  fromMarkdown(markdown, {
    ...answerSyntax,
    extensions: [...answerSyntax.extensions, inlineOnly],
  });
