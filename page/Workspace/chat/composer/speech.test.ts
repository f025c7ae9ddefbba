/*
 * Tests `listen` with a fake recognizer whose events are fired by hand. Each one built is kept in
 * `started`, so its length shows whether listening began anew.
 */
import { expect, test, vi } from 'vitest';
import { listen, type Recognizer } from './speech.ts';

const started: Recognizer[] = [];
class Microphone {
  start = vi.fn();
  stop = vi.fn();
  abort = vi.fn();
  constructor() {
    started.push(this as unknown as Recognizer);
  }
}
/**
 * Puts an older result before the new ones; with `resultIndex` 1 it must not be delivered again.
 */
const heard = (...texts: [text: string, isFinal: boolean][]) => ({
  resultIndex: 1,
  results: [
    { isFinal: true, 0: { transcript: '以前说的' } },
    ...texts.map(([transcript, isFinal]) => ({ isFinal, 0: { transcript } })),
  ],
});

function speak() {
  // The list is shared by the tests, so each starts it empty.
  started.length = 0;
  const onText = vi.fn();
  const onStop = vi.fn();
  const listener = listen(Microphone as never, { lang: 'zh-CN', onText, onStop });
  // `now` is a function because a restart puts another recognizer in place.
  return { listener, onText, onStop, now: () => started.at(-1)! };
}

test('goes on listening over pauses, and writes only what is settled', () => {
  const { now, onText, onStop, listener } = speak();
  now().onresult!(heard([' 劳动', true], ['合同 ', true], ['也许', false]));
  expect(onText).toHaveBeenCalledExactlyOnceWith('劳动合同');
  now().onerror!({ error: 'no-speech' });
  now().onend!();
  expect(started).toHaveLength(2);

  // After stopping, the last words still arrive, but the end no longer starts a third recognizer.
  listener.stop();
  now().onresult!(heard(['完', true]));
  now().onend!();
  expect(onText).toHaveBeenLastCalledWith('完');
  expect(started).toHaveLength(2);
  expect(onStop).not.toHaveBeenCalled();
});

test.each(['network', 'not-allowed', 'audio-capture'])('%s ends it, and is said once', (error) => {
  const { now, onStop } = speak();
  now().onerror!({ error });
  // The end that follows an error must neither restart nor report again.
  now().onend!();
  expect(started).toHaveLength(1);
  expect(onStop).toHaveBeenCalledOnce();
});
