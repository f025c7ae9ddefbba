import { deflateSync, inflateSync } from 'node:zlib';
import { asWritten } from './look-alikes.ts';

const hexOf = (number: number, digits: number): string =>
  number.toString(16).toUpperCase().padStart(digits, '0');

/** Each glyph's code with the characters that it stands for, in UTF-16. */
function namesIn(table: string): [code: string, name: string][] {
  const names: [string, string][] = [];
  for (const [, kind, rows = ''] of table.matchAll(/beginbf(char|range)([^]*?)endbf/g)) {
    const cells = rows.match(/[\dA-F]+/gi) ?? [];
    const step = kind === 'char' ? 2 : 3;
    for (let at = 0; at + step <= cells.length; at += step) {
      const [first, last, name] = [cells[at]!, cells[at + step - 2]!, cells[at + step - 1]!];
      // The last character of the name counts up with the code.
      for (let up = 0; up <= parseInt(last, 16) - parseInt(first, 16); up += 1) {
        const unit = hexOf(parseInt(name.slice(-4), 16) + up, 4);
        names.push([hexOf(parseInt(first, 16) + up, first.length), name.slice(0, -4) + unit]);
      }
    }
  }
  return names;
}

/** The table with the characters that were written; undefined where it has them already. */
function repairTable(table: string, written: Set<string>): string | undefined {
  let changed = false;
  const rows = namesIn(table).map(([code, name]) => {
    const read = Buffer.from(name, 'hex').swap16().toString('utf16le');
    const right = asWritten(read, written);
    changed ||= right !== read;
    return `<${code}> <${Buffer.from(right, 'utf16le').swap16().toString('hex')}>`;
  });
  if (!changed) return undefined;
  const blocks: string[] = [];
  // A block may hold a hundred rows.
  for (let at = 0; at < rows.length; at += 100) {
    const block = rows.slice(at, at + 100);
    blocks.push(`${block.length} beginbfchar\n${block.join('\n')}\nendbfchar\n`);
  }
  const [head, tail] = [table.search(/\d+ beginbf/), table.lastIndexOf('endcmap')];
  return table.slice(0, head) + blocks.join('') + table.slice(tail);
}

/** The objects that name the glyphs of a font. */
function tableIds(pdf: Buffer): Set<string> {
  const ids = new Set<string>();
  const mark = '/ToUnicode ';
  for (let at = pdf.indexOf(mark); at >= 0; at = pdf.indexOf(mark, at + 1)) {
    const id = /^\d+(?= 0 R)/.exec(pdf.toString('latin1', at + mark.length, at + 32))?.[0];
    if (id) ids.add(id);
  }
  return ids;
}

/**
 * Lets a PDF that the browser or a canvas has made be copied and searched as `text`, which it was made from.
 * The new tables are appended, as the format has it for later changes; a file of another build stays as it is.
 */
export function repairPdfText(made: Uint8Array, text: string): Buffer {
  const pdf = Buffer.from(made.buffer, made.byteOffset, made.length);
  const read = (from: number, length: number) => pdf.toString('latin1', from, from + length);
  const [, trailer, index = ''] =
    /trailer\s*<<([^]*?)>>\s*startxref\s+(\d+)\s+%%EOF\s*$/.exec(
      pdf.subarray(-2048).toString('latin1'),
    ) ?? [];
  const indexHead = /^xref\s+0 \d+ *\r?\n/.exec(read(Number(index), 64))?.[0];
  if (!indexHead) return pdf;

  const written = new Set(text);
  const added: Buffer[] = [];
  let end = pdf.length;
  let rows = '';
  for (const id of tableIds(pdf)) {
    const place = Number(read(Number(index) + indexHead.length + 20 * Number(id), 10));
    const head = /^\d+ 0 obj\s*<<[^>]*\/Length (\d+)[^>]*>>\s*stream\r?\n/.exec(read(place, 200));
    if (!head?.[0].includes('/FlateDecode')) continue;
    const start = place + head[0].length;
    const table = inflateSync(pdf.subarray(start, start + Number(head[1]))).toString('latin1');
    const repaired = repairTable(table, written);
    if (repaired === undefined) continue;
    const stream = deflateSync(repaired);
    const object = Buffer.concat([
      Buffer.from(`${id} 0 obj\n<</Filter /FlateDecode\n/Length ${stream.length}>> stream\n`),
      stream,
      Buffer.from('\nendstream\nendobj\n'),
    ]);
    rows += `${id} 1\n${`${end}`.padStart(10, '0')} 00000 n \n`;
    added.push(object);
    end += object.length;
  }
  if (added.length === 0) return pdf;
  const tail = `xref\n${rows}trailer\n<<${trailer}\n/Prev ${index}>>\nstartxref\n${end}\n%%EOF\n`;
  return Buffer.concat([pdf, ...added, Buffer.from(tail, 'latin1')]);
}
