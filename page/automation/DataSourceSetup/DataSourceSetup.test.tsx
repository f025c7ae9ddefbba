import { act } from 'react';
import { MemoryRouter, Route, Routes } from 'react-router';
import { expect, test } from 'vitest';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { mount, press, shown } from '#page/testing/mount.tsx';
import { settled } from '#page/testing/open-panel.tsx';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { DataSourceSetup } from './DataSourceSetup.tsx';

async function open(currentSolutionId: string | null) {
  useSolutionStore.setState({ currentSolutionId });
  await mount(
    <MemoryRouter initialEntries={['/data-source-setup']}>
      <Routes>
        <Route path="/" element="工作台" />
        <Route path="/data-source-setup" element={<DataSourceSetup />} />
      </Routes>
    </MemoryRouter>,
  );
  await settled();
}

test('three steps lead to the work screen, and detected applications count as ready', async () => {
  const detect = () => [
    { name: 'EastMoney', available: false },
    { name: 'THS_iFinD', available: true },
  ];
  stubBridge({ localApp: { detect } });
  await open('investment-research');
  expect(shown()).toContain('证监会公告自动跟踪 · 刷新周期 7 天查看');
  expect(shown()).toContain('已就绪 4/8 个数据源下一步');
  await press('下一步');
  expect(shown()).toContain('东方财富终端未检测到，建议安装同花顺 iFinD已安装');
  await press('下一步');
  expect(shown()).toContain('持仓数据支持 xlsx/csv 格式');
  await press('完成配置');
  expect(shown()).toBe('工作台');
});

test.each([
  ['fails', () => void stubBridge()],
  ['is absent', () => {}],
])('when the detection %s, the applications are missing', async (_, setUp) => {
  setUp();
  await open('law-firm');
  await press('推荐应用');
  expect(shown()).toContain('北大法宝未检测到，建议安装');
  expect(shown()).toContain('已就绪 3/7 个数据源');
});

test('another solution builds the list anew and keeps the step', async () => {
  stubBridge({ localApp: { detect: () => [] } });
  await open('investment-research');
  await press('本地文件');
  let answer!: (apps: []) => void;
  stubBridge({ localApp: { detect: () => new Promise((resolve) => (answer = resolve)) } });
  await act(async () => useSolutionStore.setState({ currentSolutionId: 'law-firm' }));
  expect(shown()).toBe('正在检测数据源...');
  answer([]);
  await settled();
  expect(shown()).toContain('案件材料');
});

test('a solution without sources has no steps to go through', async () => {
  await open('tax-agency');
  expect(shown()).toMatch(/^当前方案未声明此类数据源/);
  await press('返回工作台');
  expect(shown()).toBe('工作台');
});
