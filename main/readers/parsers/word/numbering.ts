import { formatNumber } from './number-formats.ts';
import { childOf, parseXml, valueIn, type XmlElement } from './xml.ts';

export interface Level {
  start: number;
  format: string;
  /** `第%1条`: the number of a level stands for its sign. */
  text: string;
  /** What follows it: nothing, a space or a tab. */
  suffix: string;
  /** All numbers in it are 1, 2, 3, whatever their own levels say. */
  isLegal: boolean;
  /** It begins again after a number of this level or a higher one; 0 never. */
  restartAfter: number;
  /** The paragraphs of this style belong to it. */
  style?: string;
}

export interface List {
  /** Lists with the same count go on with each other's numbers. */
  count: string;
  levels: Map<number, Level>;
  /** Where the first paragraph of a level in this list begins anew. */
  restarts: Map<number, number>;
}

const BULLET = '•';

/** Gives the number in front of each paragraph of a list. They have to be asked for in their order. */
export function countParagraphs() {
  const counts = new Map<string, Map<number, number>>();

  return (list: List, at: number): string => {
    const level = list.levels.get(at);
    if (!level) return '';
    const numbers = counts.get(list.count) ?? new Map<number, number>();
    counts.set(list.count, numbers);
    const before = numbers.get(at);
    const restart = list.restarts.get(at);
    list.restarts.delete(at);
    numbers.set(at, restart ?? (before === undefined ? level.start : before + 1));
    for (const [other, { start, restartAfter }] of list.levels) {
      if (other > at && restartAfter > at) numbers.delete(other);
      // A level that was passed over counts as begun.
      else if (other < at && !numbers.has(other)) numbers.set(other, start);
    }
    if (level.format === 'bullet') return `${BULLET} `;
    const label = level.text.replace(/%(\d)/g, (_, digit) => {
      const wanted = Number(digit) - 1;
      const format = level.isLegal ? 'decimal' : list.levels.get(wanted)?.format;
      return formatNumber(numbers.get(wanted) ?? 1, format ?? 'decimal');
    });
    return label && label + (level.suffix === 'nothing' ? '' : ' ');
  };
}

function levelOf(element: XmlElement): [number, Level] {
  const at = Number(element.attributes['ilvl'] ?? 0);
  const legal = childOf(element, 'isLgl');
  const format =
    childOf(element, 'numFmt') ?? childOf(element, 'AlternateContent', 'Fallback', 'numFmt');
  return [
    at,
    {
      start: Number(valueIn(element, 'start') ?? 1),
      format: format?.attributes['val'] ?? 'decimal',
      text: valueIn(element, 'lvlText') ?? '',
      suffix: valueIn(element, 'suff') ?? 'tab',
      isLegal: legal !== undefined && !/^(0|false|off)$/.test(legal.attributes['val'] ?? ''),
      restartAfter: Number(valueIn(element, 'lvlRestart') ?? at),
      style: valueIn(element, 'pStyle'),
    },
  ];
}

const levelsOf = (element: XmlElement): Map<number, Level> =>
  new Map(element.children.filter(({ name }) => name === 'lvl').map(levelOf));

interface Place {
  list?: string;
  level?: number;
}

/** The list that paragraph properties, or a style, put a paragraph into. */
export function placeIn(properties: XmlElement | undefined): Place {
  const level = valueIn(properties, 'numPr', 'ilvl');
  return {
    list: valueIn(properties, 'numPr', 'numId'),
    level: level === undefined ? undefined : Number(level),
  };
}

/** The lists of a document by their ids. */
function listsOf(numbering: XmlElement | undefined, placeOfStyle: (style: string) => Place) {
  const all = numbering?.children ?? [];
  const abstract = new Map(
    all
      .filter(({ name }) => name === 'abstractNum')
      .map((one) => [one.attributes['abstractNumId'], one]),
  );
  const numbers = new Map(
    all.filter(({ name }) => name === 'num').map((one) => [one.attributes['numId'], one]),
  );
  const lists = new Map<string, List>();
  const abstractOf = (id: string | undefined, seen = 0): XmlElement | undefined => {
    const found = abstract.get(valueIn(numbers.get(id), 'abstractNumId'));
    // A list may be defined by a style, which names another list.
    const style = valueIn(found, 'numStyleLink');
    return style && seen < 5 ? abstractOf(placeOfStyle(style).list, seen + 1) : found;
  };
  for (const [id, number] of numbers) {
    const definition = abstractOf(id);
    if (!id || !definition) continue;
    const levels = levelsOf(definition);
    const restarts = new Map<number, number>();
    for (const change of number.children.filter(({ name }) => name === 'lvlOverride')) {
      const at = Number(change.attributes['ilvl'] ?? 0);
      for (const [place, level] of levelsOf(change)) levels.set(place, level);
      const start = valueIn(change, 'startOverride');
      if (start !== undefined) restarts.set(at, Number(start));
    }
    lists.set(id, { count: definition.attributes['abstractNumId'] ?? id, levels, restarts });
  }
  return lists;
}

/** Answers the number that stands before a paragraph, given its properties. */
export function numberParagraphs(numberingXml = '', stylesXml = '') {
  const styles = new Map(
    childOf(parseXml(stylesXml), 'styles')?.children.map((style) => [
      style.attributes['styleId'],
      style,
    ]),
  );
  const placeOfStyle = (id: string | undefined, seen = 0): Place => {
    const style = styles.get(id);
    const own = placeIn(childOf(style, 'pPr'));
    const parent = valueIn(style, 'basedOn');
    if (!parent || seen > 20 || (own.list !== undefined && own.level !== undefined)) return own;
    const inherited = placeOfStyle(parent, seen + 1);
    return { list: own.list ?? inherited.list, level: own.level ?? inherited.level };
  };
  const lists = listsOf(childOf(parseXml(numberingXml), 'numbering'), placeOfStyle);
  const next = countParagraphs();

  return (properties: XmlElement): string => {
    const style = valueIn(properties, 'pStyle');
    const own = placeIn(properties);
    const { list: id, level } = own.list === undefined ? placeOfStyle(style) : own;
    const list = lists.get(id ?? '');
    if (!list) return '';
    const ofStyle = [...list.levels].find(([, one]) => style && one.style === style)?.[0];
    return next(list, own.level ?? ofStyle ?? level ?? 0);
  };
}
