import { keptForms } from '#page/session/kept.ts';
import { nameUnsent } from '#page/session/unsent.ts';

/** What the design engine's panel works on. */
export interface DesignTexts {
  text: string;
  /** Texts whose place another one has taken, the latest first. */
  replaced: string[];
  /** Templates and reports, as they came. */
  given: string[];
  /** What the saved files were made of. */
  saved: string[];
}

export const isOwn = ({ given }: DesignTexts, text: string): boolean =>
  text.trim() !== '' && !given.includes(text);

export const isUnsaved = (texts: DesignTexts, text: string): boolean =>
  isOwn(texts, text) && !texts.saved.includes(text);

nameUnsent(() =>
  keptForms<DesignTexts>('design/texts').some((texts) =>
    [texts.text, ...texts.replaced].some((text) => isUnsaved(texts, text)),
  )
    ? ['未生成文件的设计文稿']
    : [],
);
