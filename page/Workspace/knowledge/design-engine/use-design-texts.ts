import { keptForms, useKeptForm } from '#page/session/kept.ts';
import { nameUnsent } from '#page/session/unsent.ts';
import { SAMPLE_DESIGN_MARKDOWN } from './templates.ts';

interface DesignTexts {
  text: string;
  /** Texts whose place another one has taken. The first is brought back next. */
  replaced: string[];
  /** Templates and reports, as they came, and what the saved files were made of. */
  safe: string[];
}

const isUnsaved = ({ safe }: DesignTexts, text: string): boolean =>
  text.trim() !== '' && !safe.includes(text);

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
  safe: [SAMPLE_DESIGN_MARKDOWN],
};

/** Nobody would bring back the others. */
const isWorthKeeping = (text: string): boolean =>
  text.trim() !== '' && text !== SAMPLE_DESIGN_MARKDOWN;

/** What was there can be brought back, but first the user's own texts that no file holds. */
function withGiven(texts: DesignTexts, text: string): DesignTexts {
  const before = [texts.text, ...texts.replaced].filter(isWorthKeeping);
  const unsaved = before.filter((one) => isUnsaved(texts, one));
  const replaced = [...new Set([...unsaved, ...before.slice(0, 1)])];
  return { text, replaced, safe: [text, ...texts.safe.filter((one) => replaced.includes(one))] };
}

/** They change places: what was there can be brought back, too. */
function withReplaced(texts: DesignTexts): DesignTexts {
  const [text = '', ...others] = texts.replaced;
  return { ...texts, text, replaced: [...others, texts.text].filter(isWorthKeeping) };
}

/** The text in the editor, and those that reports and templates have taken the place of. */
export function useDesignTexts() {
  const { values, setValues, field } = useKeptForm('design/texts', FIRST);
  return {
    editor: field('text'),
    replace: (text: string) => setValues((texts) => withGiven(texts, text)),
    restore: values.replaced.length ? () => setValues(withReplaced) : undefined,
    markSaved: (made: string) => setValues((texts) => ({ ...texts, safe: [...texts.safe, made] })),
  };
}
