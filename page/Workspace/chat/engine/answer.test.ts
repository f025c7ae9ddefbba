/*
 * Checks what an answer leaves in the message store, and what is persisted, when it is written,
 * restarted, finished, stopped or given up. The tests call the answer's methods and then read the
 * message back from the real store. Animation frames are queued by hand, so a test decides when
 * written text reaches the screen. Nothing here empties the store between tests, so each one finds
 * its message by id.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { ChatMessageStore } from '../stores/message-store.ts';
import { withCutOff } from '../stores/cut-off.ts';
import { openAnswer, persistAnswer, persistGrowing } from './answer.ts';

let frames: (() => void)[];
/**
 * The queue is emptied before anything in it runs, so a frame requested meanwhile waits for the
 * next call.
 */
const nextFrame = () => frames.splice(0).forEach((run) => run());

beforeEach(() => {
  frames = [];
  vi.stubGlobal('requestAnimationFrame', (run: () => void) => frames.push(run));
  // Drops whatever is queued, not just the given handle, which is enough while a single answer has
  // a frame pending.
  vi.stubGlobal('cancelAnimationFrame', () => frames.splice(0));
});
afterEach(() => vi.unstubAllGlobals());

function open(intro = '') {
  const id = ChatMessageStore.getState().addMessage({ role: 'assistant', content: intro });
  const message = () => ChatMessageStore.getState().messages.find((one) => one.id === id);
  return { answer: openAnswer(id, intro), message };
}

test('however fast the pieces come, the screen changes once per frame, and at the end at once', () => {
  const { answer, message } = open();
  const changed = vi.fn();
  onTestFinished(ChatMessageStore.subscribe(changed));
  for (let piece = 0; piece < 100; piece++) answer.write('字');
  expect(changed).not.toHaveBeenCalled();
  nextFrame();
  expect(changed).toHaveBeenCalledTimes(1);
  expect(message()?.content).toHaveLength(100);
  // This piece still waits for its frame when `finish` cancels that frame and shows the text
  // itself. The late piece after it is dropped.
  answer.write('完');
  answer.finish();
  expect(message()).toMatchObject({ content: `${'字'.repeat(100)}完`, streaming: false });
  answer.write('迟到');
  nextFrame();
  expect(message()?.content).toHaveLength(101);
});

test('half an answer stays until another one begins, and for good when none does', () => {
  const { answer, message } = open('> 转接\n\n');
  answer.write('一半');
  answer.set({ confidence: 0.9 });
  // The half stays in the store while the answer's own text goes back to the intro, so it counts
  // as empty though its old text can still be read.
  answer.startOver();
  expect([answer.isEmpty(), message()?.content]).toEqual([true, '> 转接\n\n一半']);
  answer.write('全部');
  nextFrame();
  expect(message()).toMatchObject({ content: '> 转接\n\n全部', confidence: undefined });

  // With nothing new written, the half becomes the text again and the reason goes below it.
  answer.startOver();
  answer.giveUp('失败', 'connection');
  expect(message()?.content).toBe('> 转接\n\n全部\n\n---\n\n失败');
});

test('an answer that is given up before its first word leaves nothing behind', () => {
  const { answer, message } = open('> 转接\n\n');
  // The intro alone is no answer, so the message goes together with it.
  answer.stop('stopped');
  expect(message()).toBeUndefined();
});

test('when an answer has ended, nobody is shown at work on it', () => {
  const experts = [
    { id: 'a', status: 'working' as const },
    { id: 'b', status: 'error' as const },
  ];
  const begin = () => {
    const { answer, message } = open();
    answer.write('字');
    answer.set({ orchestration: { active: true, mode: 'parallel', experts } });
    return { answer, message };
  };
  const complete = begin();
  complete.answer.finish();
  expect(complete.message()?.orchestration).toMatchObject({
    active: false,
    experts: [{ status: 'done' }, { status: 'error' }],
  });
  const stopped = begin();
  stopped.answer.stop('stopped');
  expect(stopped.message()).toMatchObject({ content: '字', orchestration: undefined });
});

test('while an answer grows its half is stored, and at the end the whole in its place', () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  vi.stubGlobal('requestIdleCallback', (run: () => void) => run());
  onTestFinished(() => void vi.useRealTimers());
  const [add, put] = [vi.fn(), vi.fn()];
  stubBridge({ db: { messages: { add, put } } });
  const { answer, message } = open('> 转接\n\n');
  const { id } = message()!;
  // `persistGrowing` passes over a message that isn't marked as streaming.
  answer.set({ streaming: true });
  const endPersisting = persistGrowing(id, 'c', answer);
  vi.advanceTimersByTime(60_000);
  expect(put, 'nothing has come').not.toHaveBeenCalled();
  answer.write('一半');
  nextFrame();
  vi.advanceTimersByTime(60_000);
  // The intro has 6 characters and 一半 adds 2, so the cut is at 8. The timer fires twelve times in
  // a minute, but an unchanged length is stored only once.
  const cutOff = JSON.stringify({ at: 8, why: 'closed' });
  expect(put.mock.calls).toEqual([
    [expect.objectContaining({ content: '> 转接\n\n一半', cutOff })],
  ]);
  answer.startOver();
  vi.advanceTimersByTime(60_000);
  expect(message()?.content, 'stays until another one begins').toBe('> 转接\n\n一半');
  answer.write('全部');
  endPersisting();
  answer.finish();
  // The id is still remembered as half stored, so the whole replaces that record through `put`.
  persistAnswer(id, 'c');
  expect(put).toHaveBeenCalledTimes(2);
  expect(put.mock.lastCall![0]).toMatchObject({ id, content: '> 转接\n\n全部' });
  expect(put.mock.lastCall![0]).not.toHaveProperty('cutOff');
  expect(add).not.toHaveBeenCalled();
});

test('half an answer says so wherever it goes, before what was noted below it', () => {
  const { answer, message } = open();
  answer.write('先看合同：\n\n```\n甲方');
  answer.giveUp('⚠️ 连接失败', 'connection');
  const { content, cutOff } = message()!;
  // The cut is at 13, right after 甲方, so the open code fence is closed there and the reason stays
  // below the remark.
  expect(withCutOff(content, cutOff)).toBe(
    '先看合同：\n\n```\n甲方\n```\n\n（回答未完成：连接中断）\n\n---\n\n⚠️ 连接失败',
  );

  const whole = open();
  whole.answer.write('一半');
  whole.answer.startOver();
  whole.answer.write('全部');
  whole.answer.finish();
  expect(whole.message()).not.toHaveProperty('cutOff');

  const unanswered = open();
  unanswered.answer.giveUp('⚠️ 连接失败', 'connection');
  expect(unanswered.message()).not.toHaveProperty('cutOff');
});
