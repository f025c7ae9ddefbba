import { keptForms, useKeptForm } from '#page/session/kept.ts';
import { nameUnsent } from '#page/session/unsent.ts';
import { SAMPLE_DESIGN_MARKDOWN } from './templates.ts';

/** What the design engine's panel works on. */
interface DesignTexts {
  text: string;
  /** Texts whose place another one has taken, the latest first. */
  replaced: string[];
  /** Templates and reports, as they came. */
  given: string[];
  /** What the saved files were made of. */
  saved: string[];
}

const isOwn = ({ given }: DesignTexts, text: string): boolean =>
  text.trim() !== '' && !given.includes(text);

const isUnsaved = (texts: DesignTexts, text: string): boolean =>
  isOwn(texts, text) && !texts.saved.includes(text);

nameUnsent(() =>
  keptForms<DesignTexts>('design/texts').some((texts) =>
    [texts.text, ...texts.replaced].some((text) => isUnsaved(texts, text)),
  )
    ? ['未生成文件的设计文稿']
    : [],
);

const FIRST: DesignTexts = {
  text: SAMPLE_DESIGN_MARKDOWN,
  replaced: [],
  given: [SAMPLE_DESIGN_MARKDOWN],
  saved: [],
};

/** Nobody would bring back the others. */
const isWorthKeeping = (text: string): boolean =>
  text.trim() !== '' && text !== SAMPLE_DESIGN_MARKDOWN;

/** What was there can be brought back, and the user's own texts before others; older ones as long as no file holds them. */
function withGiven(texts: DesignTexts, text: string): DesignTexts {
  const before = [texts.text, ...texts.replaced].filter(isWorthKeeping);
  const replaced = before
    .filter((one, at) => at === 0 || isUnsaved(texts, one))
    .toSorted((one, other) => Number(isOwn(texts, other)) - Number(isOwn(texts, one)));
  const isReplaced = (one: string) => replaced.includes(one);
  return {
    text,
    replaced,
    given: [text, ...texts.given.filter(isReplaced)],
    saved: texts.saved.filter(isReplaced),
  };
}

/** They change places: what was there can be brought back, too. */
function withReplaced(texts: DesignTexts): DesignTexts {
  const [text = '', ...others] = texts.replaced;
  return { ...texts, text, replaced: [...others, texts.text].filter(isWorthKeeping) };
}

const withSaved = (texts: DesignTexts, made: string): DesignTexts => ({
  ...texts,
  saved: [made, ...texts.saved.filter((one) => [texts.text, ...texts.replaced].includes(one))],
});

/** The text in the editor, and those that reports and templates have taken the place of. */
export function useDesignTexts() {
  const { values, setValues, field } = useKeptForm('design/texts', FIRST);
  return {
    editor: field('text'),
    replace: (text: string) => setValues((texts) => withGiven(texts, text)),
    restore: values.replaced.length ? () => setValues(withReplaced) : undefined,
    markSaved: (made: string) => setValues((texts) => withSaved(texts, made)),
  };
}
