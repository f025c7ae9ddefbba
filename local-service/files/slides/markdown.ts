export type Block =
  | { kind: 'heading'; level: number; text: string }
  | { kind: 'text'; text: string }
  | { kind: 'quote'; text: string }
  | { kind: 'list'; items: { mark: string; depth: number; text: string }[] }
  | { kind: 'table'; rows: string[][] }
  | { kind: 'code'; lines: string[] };

interface Deck {
  title: string;
  subtitle: string;
  pages: Block[][];
}

/** Reads a report: front matter, then pages between lines of "---". */
export function readDeck(markdown: string): Deck {
  const lines = markdown.replace(/\r\n?/g, '\n').split('\n');
  const deck: Deck = { title: '', subtitle: '', pages: [] };
  const end =
    lines[0]?.trim() === '---' ? lines.findIndex((line, i) => i > 0 && line.trim() === '---') : -1;
  for (const line of lines.splice(0, end + 1)) {
    const [, key, value = ''] = /^(title|subtitle)\s*[:：]\s*(.*)$/.exec(line.trim()) ?? [];
    if (key) deck[key as 'title' | 'subtitle'] = value.replace(/^(["'])(.*)\1$/, '$2');
  }
  let page: string[] = [];
  let fenced = false;
  for (const line of [...lines, '---']) {
    if (/^\s*(```|~~~)/.test(line)) fenced = !fenced;
    if ((fenced || line.trim() !== '---') && page.push(line)) continue;
    const blocks = readBlocks(page);
    if (blocks.length > 0) deck.pages.push(blocks);
    page = [];
  }
  return deck;
}

/** Slides show plain text: marks of emphasis, links and pictures give way to their words. */
const plain = (text: string) =>
  text
    .replace(/!?\[([^\]]*)\]\([^)]*\)/g, '$1')
    .replace(/(\*\*|__|~~|`)(.+?)\1/g, '$2')
    .replace(/\$\$([^$]+)\$\$/g, '$1')
    .replace(/\\([\\`*_|#])/g, '$1')
    .trim();

const cells = (line: string) =>
  line
    .trim()
    .replace(/^\||\|$/g, '')
    .split('|')
    .map(plain);

function readBlocks(lines: string[]): Block[] {
  const blocks: Block[] = [];
  for (let i = 0; i < lines.length; i++) {
    const line = lines[i]!;
    const last = blocks.at(-1);
    const afterGap = i === 0 || lines[i - 1]!.trim() === '';
    const fence = /^\s*(```|~~~)/.exec(line)?.[1];
    if (fence) {
      let end = lines.findIndex((other, at) => at > i && other.trim().startsWith(fence));
      if (end < 0) end = lines.length;
      blocks.push({ kind: 'code', lines: lines.slice(i + 1, end) });
      i = end;
      continue;
    }
    if (line.trim() === '' || line.trim() === '$$') continue;
    // A line that is bold as a whole serves as a heading.
    const heading = /^(#{1,6})\s+(.*)$/.exec(line.replace(/^\*\*([^*]+)\*\*$/, '### $1'));
    const item = /^(\s*)([-*+]|\d+[.)])\s+(?:\[[ xX]\]\s+)?(.*)$/.exec(line);
    if (heading) {
      blocks.push({ kind: 'heading', level: heading[1]!.length, text: plain(heading[2]!) });
    } else if (item) {
      const [, indent = '', mark = '', text = ''] = item;
      const entry = {
        mark: /\d/.test(mark) ? mark : '•',
        depth: Math.min(2, indent.length >> 1),
        text: plain(text),
      };
      if (last?.kind === 'list') last.items.push(entry);
      else blocks.push({ kind: 'list', items: [entry] });
    } else if (line.trim().startsWith('|')) {
      if (/^[\s|:-]+$/.test(line)) continue;
      if (last?.kind === 'table' && !afterGap) last.rows.push(cells(line));
      else blocks.push({ kind: 'table', rows: [cells(line)] });
    } else if (line.trim().startsWith('>')) {
      const text = plain(line.trim().replace(/^>\s?/, ''));
      if (last?.kind === 'quote' && !afterGap) last.text += text;
      else blocks.push({ kind: 'quote', text });
    } else if (last?.kind === 'text' && !afterGap) last.text += `\n${plain(line)}`;
    else blocks.push({ kind: 'text', text: plain(line) });
  }
  return blocks;
}
