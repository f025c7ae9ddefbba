const SAMPLE = 65_536;

/** The mainland's everyday characters fill the second half of these rows. */
const isCommonGbk = (lead: number, trail: number): boolean =>
  trail >= 0xa1 && ((lead >= 0xb0 && lead <= 0xd7) || lead === 0xa1 || lead === 0xa3);

const isCommonBig5 = (lead: number, trail: number): boolean =>
  (lead >= 0xa4 && lead <= 0xc6) || lead === 0xa1 || (lead === 0xa2 && trail >= 0xaf);

/** Or one of the rare ones that Hong Kong has added. */
const isNoBig5 = (lead: number, trail: number): boolean =>
  lead < 0xa1 || (trail > 0x7e && trail < 0xa1);

/**
 * The old encoding of a Chinese text that is no UTF-8: the mainland's, or Hong Kong's. Most bytes are valid in both, but
 * read in the wrong one, everyday characters become rare ones.
 */
export function chineseEncodingOf(bytes: Uint8Array): 'gb18030' | 'big5' {
  let gbk = 0;
  let big5 = 0;
  for (let at = 0; at < Math.min(bytes.length - 1, SAMPLE); at += 1) {
    const lead = bytes[at]!;
    if (lead < 0x80) continue;
    const trail = bytes[(at += 1)]!;
    if (isCommonGbk(lead, trail)) gbk += 1;
    if (isNoBig5(lead, trail)) big5 -= 1;
    else if (isCommonBig5(lead, trail)) big5 += 1;
  }
  return big5 > gbk ? 'big5' : 'gb18030';
}
