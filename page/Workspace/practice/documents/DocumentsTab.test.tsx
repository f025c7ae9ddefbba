/*
 * Runs the documents panel for a solution against a stubbed service: filtering, writing without a
 * connection and sending later, and keeping accounts apart. The tests read the page's text and the
 * requests recorded by the stub. Calling `stubService` again in mid-test changes how the service
 * answers from there on.
 */
import { act } from 'react';
import { expect, test } from 'vitest';
import { unsentTexts } from '#page/session/unsent.ts';
import { press, shown, type } from '#page/testing/mount.tsx';
import { openPanel, settled, signIn } from '#page/testing/open-panel.tsx';
import { noConnection, stubService } from '#page/testing/stub-service.ts';
import { createAccountDocument } from './account-documents.ts';

const SOLUTION = 'capital-markets';
const LIST = 'GET /api/v1/account/documents';
const titles = () =>
  [...document.querySelectorAll('[aria-expanded] [title]')].map((one) => one.textContent);

test('search and type narrow the list together; an unknown type stands under no chip', async () => {
  const documents = [
    { id: '1', title: 'IPO 底稿', type: 'report', content: '' },
    { id: '2', title: '会议', type: 'note', content: '谈到 Ipo' },
    { id: '3', title: '备忘', type: 'memo', content: null, source: '合同审查' },
    { id: '4', title: '杂项', type: 'other' },
  ];
  // The memo has a type without a style, so the chips add up to 3 while the total says 4.
  stubService({ [LIST]: { documents } });
  await openPanel('documents', SOLUTION);
  expect(shown()).toContain('全部 (4)📊 报告 (1)📝 笔记 (1)📄 其他 (1)');
  expect(shown()).toContain('备忘— · 来自 合同审查其他');
  await press('📄 其他 (1)');
  expect(titles()).toEqual(['杂项']);
  // The search differs in case from both "IPO" in a title and "Ipo" in a content. With the type
  // still set to "other" nothing fits both conditions; releasing the chip leaves the two matches.
  await type('搜索文档', 'ipO');
  expect(shown()).toContain('没有匹配的文档');
  await press('📄 其他 (1)');
  expect(titles()).toEqual(['IPO 底稿', '会议']);
});

test('a document written without the service is marked until it has arrived, and can be deleted', async () => {
  stubService({ '*/documents': noConnection });
  await openPanel('documents', SOLUTION);
  expect(shown()).toContain('文档加载失败');
  await press('新建');
  await type('标题', ' 会谈笔记 ');
  await type('内容', ' 第一行\n');
  expect(unsentTexts()).toEqual(['未保存的文档「会谈笔记」']);
  await press('保存');
  await settled();
  expect(unsentTexts()).toEqual([]);
  expect(shown()).toMatch(/1 项文档暂存在本机.*会谈笔记.*待同步/);

  // The service answers again. The retry first asks for the list, which has no body, and then
  // posts the waiting document. Its title was trimmed by the form, its content goes out as typed.
  const sent = stubService();
  await press('重试');
  await settled();
  expect(sent.map(({ body }) => body)).toEqual([
    undefined,
    { title: '会谈笔记', doc_type: 'note', content: ' 第一行\n', solution_id: SOLUTION },
  ]);
  expect(shown()).not.toContain('同步');

  await act(async () => document.querySelector<HTMLElement>('[title=会谈笔记]')!.click());
  await press('删除');
  await settled();
  expect(sent.at(-1)?.method).toBe('DELETE');
  expect(titles()).not.toContain('会谈笔记');
});

test('the copy of one account is not shown to the next', async () => {
  await signIn();
  await createAccountDocument(SOLUTION, { title: '保密', type: 'note', content: '' });
  await signIn();
  // The list must fail here: only then would a copy left on this machine by the first account be
  // what the page falls back on.
  stubService({ [LIST]: noConnection });
  await openPanel('documents', SOLUTION);
  expect(shown()).toContain('文档加载失败');
  expect(shown()).not.toContain('保密');
});
