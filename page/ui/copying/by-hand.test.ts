import { afterEach, expect, test } from 'vitest';
import { cleanCopies } from './by-hand.ts';

cleanCopies();
afterEach(() => document.body.replaceChildren());

/** Selects from one text to another, copies, and answers what letters and what plain fields get. */
function copied([page, from, to]: readonly [string, string, string]): string[] {
  document.body.innerHTML = page;
  const texts: Text[] = [];
  const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  while (walker.nextNode()) texts.push(walker.currentNode as Text);
  const holding = (words: string) => texts.find(({ data }) => data.includes(words))!;
  const range = document.createRange();
  range.setStart(holding(from), holding(from).data.indexOf(from));
  range.setEnd(holding(to), holding(to).data.indexOf(to) + to.length);
  getSelection()!.removeAllRanges();
  getSelection()!.addRange(range);
  const clipboardData = new DataTransfer();
  document.body.dispatchEvent(new ClipboardEvent('copy', { clipboardData, bubbles: true }));
  return [
    clipboardData.getData('text/html').replace('<meta charset="utf-8">', ''),
    clipboardData.getData('text/plain'),
  ];
}

test.each([
  [
    'colours and controls stay behind, words of a chip don’t',
    [
      '<p class="text-fg" style="color:#eee">按<span style="display:inline-flex"><svg></svg><span style="display:block">工具</span></span>算 <strong>3 倍</strong></p><div><button><svg></svg></button></div><p>止</p>',
      '按',
      '止',
    ],
    ['<p>按工具算 <strong>3 倍</strong></p><p>止</p>', '按工具算 3 倍\n\n止'],
  ],
  [
    'a few words are no paragraph',
    ['<p>根据<strong>《民法典》第 628 条</strong></p>', '民法', '典'],
    ['<strong>民法典</strong>', '民法典'],
  ],
  [
    'rows bring their table, and amounts stay on the right',
    [
      '<table class="x"><tbody><tr><td>甲</td><td style="text-align:right">1</td></tr><tr><td>乙</td><td style="text-align:right">2</td></tr></tbody></table>',
      '1',
      '乙',
    ],
    [
      '<table border="1" cellspacing="0" cellpadding="4"><tbody><tr><td align="right">1</td></tr><tr><td>乙</td></tr></tbody></table>',
      '1\n乙',
    ],
  ],
  [
    'clauses keep their numbers',
    [
      '<ol start="3"><li value="3">违约<ul><li>逾期</li></ul></li><li value="5">争议</li></ol>',
      '违',
      '争',
    ],
    [
      '<ol start="3"><li value="3">违约<ul><li>逾期</li></ul></li><li value="5">争</li></ol>',
      '3. 违约\n  • 逾期\n5. 争',
    ],
  ],
  [
    'items with space between them begin beside their marks',
    ['<ul><li><p>逾期</p><p>说明</p></li><li><p>争议</p></li></ul>', '逾', '议'],
    ['<ul><li><p>逾期</p><p>说明</p></li><li><p>争议</p></li></ul>', '• 逾期\n说明\n• 争议'],
  ],
  [
    'signatures keep their distance',
    ['<p style="white-space:pre-wrap">甲：__   乙：__<br>完</p>', '甲', '完'],
    ['甲：__&nbsp;&nbsp; 乙：__<br>完', '甲：__   乙：__\n完'],
  ],
] as const)('%s', (_name, given, expected) => {
  expect(copied(given)).toEqual(expected);
});

test('what is typed into a field is copied as the browser does it', () => {
  document.body.innerHTML = '<p>甲</p><textarea>乙</textarea>';
  getSelection()!.selectAllChildren(document.querySelector('p')!);
  const event = new ClipboardEvent('copy', {
    clipboardData: new DataTransfer(),
    bubbles: true,
    cancelable: true,
  });
  document.querySelector('textarea')!.dispatchEvent(event);
  expect(event.defaultPrevented).toBe(false);
});
