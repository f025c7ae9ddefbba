import { expect, test, vi } from 'vitest';
import { mount, press } from '#page/testing/mount.tsx';
import { Table } from './Table.tsx';

const rows = [
  { name: '第10季度', amount: 9 },
  { name: '第2季度', amount: 100 },
  { name: '北京', amount: 20 },
  { name: '阿里', amount: 20 },
];
const names = () =>
  [...document.querySelectorAll('tbody tr')].map((row) => row.firstElementChild!.textContent);

test('heads sort by number or in Chinese order, and turn round', async () => {
  const open = vi.fn();
  await mount(
    <Table
      label="品牌"
      rows={rows}
      rowKey={({ name }) => name}
      onOpen={open}
      columns={[
        { head: '名称', cell: ({ name }) => name, sortBy: ({ name }) => name },
        { head: '金额', figure: true, cell: ({ amount }) => amount, sortBy: (row) => row.amount },
      ]}
    />,
  );
  expect(names()).toEqual(['第10季度', '第2季度', '北京', '阿里']);
  await press('名称');
  expect(names()).toEqual(['阿里', '北京', '第2季度', '第10季度']);
  await press('金额');
  expect(names()).toEqual(['第10季度', '北京', '阿里', '第2季度']);
  await press('金额');
  expect(names()).toEqual(['第2季度', '北京', '阿里', '第10季度']);
  expect(document.querySelector('[aria-sort=descending]')?.textContent).toBe('金额');

  await press('阿里');
  expect(open).toHaveBeenCalledExactlyOnceWith(rows[3]);
});
