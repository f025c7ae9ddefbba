import { act, type ReactElement } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { create, useStore } from 'zustand';
import { API_BASE } from '#page/service/address.ts';
import { eventually, mount, shown } from '#page/testing/mount.tsx';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { ToastStore } from '../overlays/toasts/toasts.ts';
import { Markdown } from './index.tsx';

const show = async (text: ReactElement | string, more = {}) => {
  await mount(typeof text === 'string' ? <Markdown text={text} {...more} /> : text);
  await eventually(() => expect(document.querySelector('.whitespace-pre-wrap')).toBeNull());
};
const all = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)];

afterEach(() => {
  vi.unstubAllGlobals();
});

test('a text can run nothing, whatever it holds', async () => {
  const opened = vi.fn();
  vi.stubGlobal('opened', opened);
  await show(
    [
      '<script>opened()</script><img src=x onerror="opened()">',
      '[一](javascript:opened()) [二](JaVaScRiPt:opened()) [三](data:text/html,<script>opened()</script>)',
      '![图](javascript:opened())',
      '<javascript:opened()>',
      '[四](#/settings)',
    ].join('\n\n'),
  );
  expect(all('script, [onerror], a, img, [data-x]')).toEqual([]);
  expect(shown()).toContain('一 二 三');
  expect(opened).not.toHaveBeenCalled();
});

test('links open in the system’s browser; the program’s own ones go to their renderer', async () => {
  const openExternal = vi.fn();
  stubBridge({ openExternal });
  await show('[条文](https://law.example/87)');
  const click = new MouseEvent('click', { bubbles: true, cancelable: true });
  act(() => void all('a')[0]!.dispatchEvent(click));
  expect(openExternal).toHaveBeenCalledExactlyOnceWith('https://law.example/87');
  expect(click.defaultPrevented).toBe(true);

  await show('[**www.bank.example**](https://evil.example/)');
  expect(all('a').at(-1)!.textContent).toBe('www.bank.example（evil.example）');

  openExternal.mockRejectedValue(new Error('no browser'));
  for (const address of ['https://law.example/88', 'mailto:li@law.example']) {
    await show(`[甲](${address})`);
    await act(async () => all('a').at(-1)!.click());
    expect(ToastStore.getState().toasts.at(-1)?.message).toBe(`这个链接无法打开：${address}`);
  }

  await show('[工具](kiv://calc/个税) [工具](kiv://calc/a%20b)', {
    link: ({ href }: { href?: string }) => <button type="button">{href}</button>,
  });
  expect(all('button').map(({ textContent }) => textContent)).toEqual([
    'kiv://calc/个税',
    'kiv://calc/a%20b',
  ]);
});

test('a picture from elsewhere is fetched only when the user asks for it', async () => {
  const own = ['data:image/png;base64,AAAA', `${API_BASE}/charts/1.png`];
  await show(
    [...own, 'https://spy.example/?q=1'].map((address) => `![图](${address})`).join('\n\n') +
      '\n\n[![章](https://spy.example/2)](https://law.example/87)',
  );
  expect(all('img').map((image) => image.getAttribute('src'))).toEqual(own);
  expect(all('a').map((link) => [link.textContent, link.getAttribute('href')])).toEqual([
    ['图', 'https://spy.example/?q=1'],
    ['章', 'https://law.example/87'],
  ]);
});

test('columns of figures are set flush right, unless the text says otherwise', async () => {
  await show(`
| 年度 | 金额 | 占比 | 依据 | 人数 |
|---|---|---|---|:-:|
| 2025 | ¥12,000.00 | -3.5% | 第 87 条 | 5 |
| 2026 | 待核实 | 12 % | 2026-03-01<br>起 | 6 |
| 2027 | 1.2 万元 | - | 3 | 7 |`);
  expect(all('th').map(({ style }) => style.textAlign)).toEqual([
    '',
    'right',
    'right',
    '',
    'center',
  ]);
  expect(all('td br')).toHaveLength(1);
});

/** What is drawn, without what only its looks need. */
const drawn = () =>
  all('.prose')
    .map(({ innerHTML }) => innerHTML.replace(/ (class|target|rel)="[^"]*"/g, ''))
    .join('\n');

test.each([
  ['律师费 3~5 万元，周期 10~15 天', '<p>律师费 3~5 万元，周期 10~15 天</p>'],
  ['9000*4*2=72000，单价*数量', '<p>9000*4*2=72000，单价*数量</p>'],
  [
    '**结论：**可以，**「税额」**另记',
    '<p><strong>结论：</strong>可以，<strong>「税额」</strong>另记</p>',
  ],
  ['此致\n敬礼\n\n甲方：__    乙方：__', '<p>此致<br>敬礼</p><p>甲方：__    乙方：__</p>'],
  [
    '附则：\n3. 违约\n5. 争议',
    '<p>附则：</p><ol start="3"><li value="3">违约</li><li value="5">争议</li></ol>',
  ],
  [
    '1. 发放：\n   借：应付薪酬 5\n       贷：银行存款 5',
    '<ol><li value="1">发放：<br>借：应付薪酬 5<br>&nbsp;&nbsp;&nbsp;&nbsp;贷：银行存款 5</li></ol>',
  ],
  ['[注]: 含税\n- > 100 万元：2%', '<p>[注]: 含税</p><ul><li>&gt; 100 万元：2%</li></ul>'],
  [
    '赔偿两倍[1]\n\n[1]: https://law.example 第八十七条',
    '<p>赔偿两倍<a href="https://law.example">[1]</a></p>' +
      '<p>[1]: <a href="https://law.example">https://law.example</a> 第八十七条</p>',
  ],
  [
    '见 https://law.example/a_b_c。',
    '<p>见 <a href="https://law.example/a_b_c">https://law.example/a_b_c</a>。</p>',
  ],
])('%j reads as it is meant', async (text, html) => {
  await show(text);
  expect(drawn()).toBe(html);
});

test('footnotes are numbered over the whole answer and stand at its end', async () => {
  await show('甲[^b]\n\n乙[^a]与[^b]\n\n[^a]: 见《民法典》\n\n[^b]: 2012 年 *修正*\n\n此致');
  expect(drawn()).toBe(
    '<p>甲<sup>[1]</sup></p><p>乙<sup>[2]</sup>与<sup>[1]</sup></p><p>此致</p>\n' +
      '<ol><li value="1">2012 年 <em>修正</em></li><li value="2">见《民法典》</li></ol>',
  );
});

test('a growing text has its caret behind the last word', async () => {
  const answer = create(() => ({ text: '一二三', streaming: true }));
  const Answer = () => <Markdown {...useStore(answer)} />;
  await show(<Answer />);
  expect(all('p > .caret')).toHaveLength(1);
  await act(async () => answer.setState({ text: '一二三四', streaming: false }));
  expect(shown()).toBe('一二三四');
  expect(all('.caret')).toEqual([]);
});

const table = (columns: number, rows: number) =>
  `${'|a'.repeat(columns)}\n${'|-'.repeat(columns)}\n${'|1\n'.repeat(rows)}`;

test.each([
  ['deep quotes', `${'>'.repeat(3000)} 甲`],
  ['deep lists', `${'- '.repeat(3000)}甲`],
  ['a huge table of short rows', table(200, 1000)],
  ['a wide table of short rows', table(100, 40)],
])('what would freeze the window is shown as it was written: %s', async (_name, text) => {
  await mount(<Markdown text={text} />);
  await eventually(() => expect(all('.prose .whitespace-pre-wrap')).toHaveLength(1));
  expect(shown()).toBe(text);
});

test('a word without an end may be parted, a sentence only where it parts by itself', async () => {
  const words = `${'—'.repeat(1200)} ${'合同，'.repeat(400)} ${'😀'.repeat(600)}`;
  await show(words);
  expect(all('wbr').map((place) => place.previousSibling?.textContent?.length)).toEqual([
    500,
    500,
    200 + 1 + 1200 + 1 + 1000,
  ]);
  expect(shown()).toBe(words);
});

test('a long report is still drawn', async () => {
  await show(`${table(8, 100)}\n${'- **要点** 见[条文](https://law.example)\n'.repeat(600)}`);
  expect([all('tr').length, all('strong').length]).toEqual([101, 600]);
});
