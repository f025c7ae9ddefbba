/*
 * Mounts the history panel over a stubbed database and walks one long scenario through it:
 * listing, opening, a cancelled deletion, a failed one and three that succeed. The stubbed delete
 * takes the row out of the same array that the stubbed list returns, so the screen can be checked
 * against what is stored. Each step starts from the state the one before it left, so their order
 * matters.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { ConversationRow } from '#bridge/storage.ts';
import { eventually, mount, press, shown } from '#page/testing/mount.tsx';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { ToastStore } from '#page/ui/overlays/toasts/toasts.ts';
import { ConversationStore } from '../stores/conversation-store.ts';
import { ConversationHistoryPanel } from './ConversationHistoryPanel.tsx';

// Where local time and UTC are the same, nothing would be shown wrong.
vi.hoisted(() => vi.stubEnv('TZ', 'Asia/Shanghai'));

afterEach(() => {
  vi.useRealTimers();
});

test('conversations stand with their local time, until they are really deleted; the database writes UTC', async () => {
  vi.setSystemTime(new Date(2026, 2, 5, 12, 0));
  // Local time in the form the database writes: 09:05 on 5 March in Shanghai becomes "2026-03-05
  // 01:05:00".
  const written = (...local: [number, number, number, number, number]) =>
    new Date(...local).toISOString().slice(0, 19).replace('T', ' ');
  const row = (id: string, title: string, created_at: string): ConversationRow => ({
    id,
    title,
    created_at,
    updated_at: created_at,
    solution_id: 's',
    agent_role: null,
  });
  // One row from today shows a time, an untitled one from an earlier day shows a date, and one
  // with an unreadable date must show neither.
  let rows = [
    row('1', '今天的', written(2026, 2, 5, 9, 5)),
    row('2', '', written(2026, 1, 21, 23, 30)),
    row('3', '坏的', 'soon'),
  ];
  const remove = vi.fn(async (id: string) => void (rows = rows.filter((one) => one.id !== id)));
  stubBridge({
    db: {
      conversations: { list: async () => rows, delete: remove },
      messages: { list: async () => [], clear: async () => undefined },
    },
  });
  const close = vi.fn();
  await mount(<ConversationHistoryPanel solutionId="s" onClose={close} />);
  await eventually(() => expect(shown()).toMatch(/今天的09:05新对话2月21日坏的$/));

  await press('今天的09:05');
  expect(ConversationStore.getState().currentConversationId).toBe('1');
  expect(close).toHaveBeenCalledOnce();
  // Only the first call that reaches the database fails, so the cancelled attempt must not use
  // this up.
  remove.mockRejectedValueOnce(new Error('数据库未初始化'));
  await press('删除对话');
  await press('取消');
  expect(remove).not.toHaveBeenCalled();
  const confirm = async () => {
    await press('删除对话');
    await press('删除对话', '[role=dialog]');
  };
  await confirm();
  await eventually(() => expect(ToastStore.getState().toasts).toHaveLength(1));
  expect(shown()).toContain('今天的');
  await confirm();
  await eventually(() => expect(shown()).not.toContain('今天的'));
  expect(ConversationStore.getState().currentConversationId).toBeNull();
  // Two rows are left here, and each confirmed deletion takes one.
  for (const left of [1, 0]) {
    await confirm();
    await eventually(() => expect(rows).toHaveLength(left));
  }
  // Where the keyboard goes on when there is no row left.
  await eventually(() => expect(document.activeElement?.textContent).toBe('新对话'));
  expect(shown()).toContain('暂无对话记录');
});
