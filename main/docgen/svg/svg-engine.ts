import { cleanText, escapeXml } from '../shared/text.ts';

// A drawing opens in the browser, which would run its scripts and fetch what it points to. Only what is known to do
// neither is written, and that as it came.

const ELEMENTS = new Set(
  [
    'svg g defs symbol use switch a view title desc metadata style image',
    'path rect circle ellipse line polyline polygon text tspan textPath',
    'linearGradient radialGradient stop pattern marker clipPath mask filter',
    'animate animateMotion animateTransform mpath set',
  ].flatMap((names) => names.split(' ')),
);
const FILTER_STEP = /^fe[A-Z][A-Za-z]+$/;

const ATTRIBUTE = /\s+([^\s"'<>=/]+)\s*=\s*("[^"<]*"|'[^'<]*')/g;
/** A comment, literal text, a declaration, a tag, or plain text. A "<" that begins none of them is text too. */
const TOKEN = new RegExp(
  [
    /<!--.*?-->|<!\[CDATA\[(?<literal>.*?)\]\]>|<\?.*?\?>|<!DOCTYPE[^[>]*(?:\[.*?\]\s*)?>/.source,
    `<(?<closing>/?)(?<name>[A-Za-z][\\w:.-]*)(?:${ATTRIBUTE.source})*\\s*(?<empty>/?)>`,
    '(?<text>[^<]+|<)',
  ].join('|'),
  'gs',
);
const HARMLESS_REMARK =
  /^(<!--[^<>]*-->|<\?xml\s+version=.1\.0.(\s+encoding=.utf-8.)?(\s+standalone=.\w+.)?\s*\?>)$/i;

const LINK_INSIDE = /^\s*(?:#|data:image\/(?:png|jpeg|gif|webp)[;,])/i;
/** All that makes a style fetch something, but for a part of the drawing itself. */
const STYLE_OUTSIDE =
  /@import[^;]*;?|url\((?!\s*["']?#)[^)]*\)?|(?:image-set|image|src|filter)\([^)]*\)?/gi;

const NAMED: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'" };
const REFERENCE = /&(?:#x([0-9a-fA-F]+)|#(\d+)|(amp|lt|gt|quot|apos));/g;
const LONE_AMPERSAND = new RegExp(`(?!${REFERENCE.source})&`, 'g');

const sign = (code: number): string => (code <= 0x10_ffff ? String.fromCodePoint(code) : '');

const decoded = (xml: string): string =>
  xml.replaceAll(
    REFERENCE,
    (_, hex?: string, decimal?: string, name = '') =>
      NAMED[name] ?? sign(hex ? Number.parseInt(hex, 16) : Number(decimal)),
  );

/** A backslash can hide any letter of a style. No drawing needs one, so nobody has to read it as a browser does. */
const pointsOutside = (css: string): boolean =>
  css.includes('\\') || css.search(STYLE_OUTSIDE) >= 0;

function isHarmless(name: string, value: string): boolean {
  const local = name.replace(/^.*:/, '').toLowerCase();
  if (local.startsWith('on') || ['base', 'ping', 'src'].includes(local)) return false;
  if (local === 'href') return LINK_INSIDE.test(value);
  // An animation can set any attribute.
  if (local === 'attributename') return isHarmless(value.trim(), '');
  return !pointsOutside(value);
}

/** The content of a style element, from what it says and how it was written. */
function safeStyle(css: string, written: string): string {
  if (!pointsOutside(css)) return written;
  const rest = css.replaceAll(STYLE_OUTSIDE, (found) => (found.startsWith('@') ? '' : 'none'));
  return pointsOutside(rest) ? '' : escapeXml(rest);
}

const mended = (xml: string): string => xml.replaceAll(LONE_AMPERSAND, '&amp;');

function safeSvg(source: string): string {
  let result = '';
  /** How deep we are inside an element that is left out. */
  let skipped = 0;
  let style: { css: string; written: string } | undefined;
  for (const { 0: token, groups = {} } of source.matchAll(TOKEN)) {
    const { literal, closing, name, empty, text } = groups;
    if (name === undefined) {
      if (skipped > 0) continue;
      let written = literal !== undefined || HARMLESS_REMARK.test(token) ? token : '';
      if (text !== undefined) written = mended(text).replace('<', '&lt;');
      if (!style) result += written;
      else
        style = {
          css: style.css + (literal ?? decoded(text ?? '')),
          written: style.written + written,
        };
      continue;
    }
    const local = name.replace(/^.*:/, '');
    const known = style
      ? closing && local === 'style'
      : ELEMENTS.has(local) || FILTER_STEP.test(local);
    if (skipped > 0 || !known) {
      if (!empty) skipped = Math.max(0, skipped + (closing ? -1 : 1));
      continue;
    }
    if (style) result += safeStyle(style.css, style.written);
    style = local === 'style' && !closing && !empty ? { css: '', written: '' } : undefined;
    result += token.replaceAll(ATTRIBUTE, (attribute, key: string, quoted: string) =>
      isHarmless(key, decoded(quoted.slice(1, -1))) ? mended(attribute) : '',
    );
  }
  return result;
}

/** `data` is an `SvgPayload`. */
export function generateSvg(data: unknown): Uint8Array {
  const { svgContent, content } = Object(data) as Record<string, unknown>;
  const source = [svgContent, content].find((value) => typeof value === 'string');
  if (!source) throw new Error('SVG 内容为空，data 中需包含 svgContent 或 content 字段');
  const drawing = safeSvg(cleanText(source));
  if (!/<(\w+:)?svg[\s/>]/.test(drawing)) throw new Error('SVG 内容格式不正确');
  return new TextEncoder().encode(drawing);
}
