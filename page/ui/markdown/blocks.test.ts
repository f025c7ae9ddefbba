import { expect, test } from 'vitest';
import { splitBlocks } from './blocks.ts';
import { resolveNames } from './names.ts';

test.each<[string, string[]]>([
  ['一\n二\n\n三\n', ['一\n二\n\n', '三\n']],
  ['1. 甲\n\n2. 乙\n\n   乙的说明\n\n尾', ['1. 甲\n\n2. 乙\n\n   乙的说明\n\n', '尾']],
  ['说明：\n- 甲\n\n- 乙', ['说明：\n- 甲\n\n- 乙']],
  ['```\n甲\n\n``\n乙\n````\n\n尾', ['```\n甲\n\n``\n乙\n````\n\n', '尾']],
  ['~~~\n没有\n\n结束', ['~~~\n没有\n\n结束']],
  ['', []],
])('%j', (text, blocks) => {
  expect(splitBlocks(text).blocks).toEqual(blocks);
});

test('what is explained at the end is known where it is used', () => {
  const { blocks, notes } = resolveNames(
    splitBlocks(
      '见[条文][法]。\n\n甲[^乙]\n\n[其他]与[^a]，[^乙]\n\n[法]: https://a.example\n[^a]: 一\n[^没有叫到]: 三\n[^乙]: 二\n    行',
    ),
  );
  expect(blocks.slice(0, 3).map(({ names }) => names)).toEqual([
    '[法]: https://a.example\n',
    '[^乙]: 1\n',
    '[^a]: 2\n[^乙]: 1\n',
  ]);
  expect(notes).toBe('1. 二\n       行\n2. 一\n3. 三');
});

test('a long list comes in pieces, between its items', () => {
  const list = Array.from({ length: 400 }, (_, index) => `- 第 ${index} 条\n  - 补充说明`).join(
    '\n',
  );
  const { blocks } = splitBlocks(list);
  expect(blocks.length).toBeGreaterThan(1);
  expect(blocks.join('')).toBe(list);
  expect(blocks.every((block) => block.startsWith('- '))).toBe(true);
});

test('a text parts the same way, written letter by letter or read at once', () => {
  const text = `说明：

1. 甲

2. 乙
\`\`\`
一

二
\`\`\`

| 项 | 额 |
|---|---|
| 甲 | 1 |

尾，见[法]。

- 丙

- 丁

[法]: https://a.example

完`;
  const upTo = Array.from(text, (_, end) => text.slice(0, end + 1));
  const written = upTo.map(splitBlocks);
  const read = upTo.map((part) => {
    splitBlocks('');
    return splitBlocks(part);
  });
  expect(written).toEqual(read);
});
