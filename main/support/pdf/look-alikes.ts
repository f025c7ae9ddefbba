// Fonts draw several characters with one glyph. A PDF keeps the glyphs, and names each after the first of them:
// 见 reads ⻅ when it is copied, and no search finds it.

/** Radicals, each before the character that it looks like. Unicode itself knows that of the others. */
const RADICALS =
  '⺂乛⺃乚⺅亻⺉刂⺎兀⺏尣⺐尢⺒巳⺓幺⺔彑⺕彐⺖忄⺘扌⺙攵⺛旡⺞歺⺠民⺡氵⺣灬⺤爫⺦丬⺨犭⺫罒⺭礻⺯糹⺰纟⺱罓⺲罒⺹耂⺺肀⺾艹⺿艹⻀艹⻁虎⻂衤⻃覀⻄西⻅见⻆角⻈讠⻉贝⻋车⻌辶⻍辶⻎辶⻐钅⻑長⻒镸⻓长⻔门⻖阝⻘青⻙韦⻚页⻛风⻜飞⻝食⻟飠⻠饣⻢马⻣骨⻤鬼⻥鱼⻦鸟⻧卤⻨麦⻩黄⻪黾⻫斉⻬齐⻭歯⻮齿⻯竜⻰龙⻱龜⻲亀';
const usual = new Map([
  ...Array.from(
    RADICALS.matchAll(/(.)(.)/g),
    ([, radical, character]) => [radical, character] as const,
  ),
  // Two dashes are drawn as one.
  ['⸺', '——'],
]);

/** Radicals, old forms of characters, and ligatures: nobody types them. */
const UNUSUAL = /[\u2329\u232a\u2e3a\u2e80-\u2fd5\uf900-\ufaff\ufb00-\ufb06\u{2f800}-\u{2fa1f}]/gu;

/** The emoji 1️⃣ is one glyph, with a name that only its font knows. */
const KEYCAPS = /[\u{fe82c}\u{fe82e}-\u{fe837}]/gu;
const keycap = (name: string) => `${'#?1234567890'[name.codePointAt(0)! - 0xfe82c]}\ufe0f\u20e3`;

/** The characters in place of what only looks like them, for a text that was read from a PDF. */
export const withoutLookAlikes = (text: string): string =>
  text
    .replace(UNUSUAL, (sign) => usual.get(sign) ?? sign.normalize('NFKC'))
    .replace(KEYCAPS, keycap);

/** What else shares a glyph in common fonts. Only the text itself tells which one is meant. */
const SHARED = [
  '·•‧・',
  '…⋯',
  '–‒',
  '—―',
  '～〜',
  '／∕',
  '｀‵',
  '\u3000\u2003',
  '胶㬵',
  '户戶戸',
  '曶㫚',
  '槩㮣',
  '幐㬺',
];

/** The character that a glyph stands for in a text that has these characters. */
export function asWritten(name: string, written: Set<string>): string {
  if (written.has(name)) return name;
  const plain = withoutLookAlikes(name);
  const shared = SHARED.find((signs) => signs.includes(plain)) ?? '';
  return Array.from(shared).find((sign) => written.has(sign)) ?? plain;
}
