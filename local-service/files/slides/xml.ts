const NAMES: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };

/** Text for markup; characters that XML has no place for are left out. */
export const escapeXml = (text: string) =>
  text
    .replace(/\p{Surrogate}|[^\t\n\r -\uFFFD\u{10000}-\u{10FFFF}]/gu, '')
    .replace(/[&<>"]/g, (letter) => NAMES[letter]!);
