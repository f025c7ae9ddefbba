/*
 * Plays a reload by tying a new, empty store to the same name in `sessionStorage`. Checked are the
 * change of user and a write that the storage refuses.
 */
import { expect, test, vi } from 'vitest';
import { create } from 'zustand';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { outliveReload } from './outlive-reload.ts';

const enter = (name: string) =>
  useAuthStore.getState().setUser({ name, email: `${name}@kiv.example` });

/** A store as a page that is loaded anew has it. */
function loaded(name: string | (() => string)) {
  const store = create(() => ({ text: '' }));
  outliveReload(name, store, (state) => state);
  return store;
}
const found = (name: string | (() => string)) => loaded(name).getState().text;

test('what was typed is found by its user only, also where the next one never looks', () => {
  enter('甲');
  loaded('a').setState({ text: '甲方底稿' });
  loaded('b').setState({ text: '甲方密函' });
  expect([found('a'), found('b')]).toEqual(['甲方底稿', '甲方密函']);
  enter('乙');
  expect(found('a')).toBe('');
  // Only `a` was loaded for the second user, but `claim` removes all names with the common prefix,
  // so `b` is gone too.
  expect(JSON.stringify(sessionStorage)).not.toContain('甲方');
});

test('too long a text costs no other, and gives way to none that is older', () => {
  enter('甲');
  const [long, short] = [loaded('long'), loaded('short')];
  long.setState({ text: '已发出' });
  const keep = sessionStorage.setItem.bind(sessionStorage);
  const full = vi.spyOn(sessionStorage, 'setItem').mockImplementation((key, value) => {
    if (value.length > 100) throw new DOMException('full', 'QuotaExceededError');
    keep(key, value);
  });
  const told = vi.spyOn(console, 'warn').mockReturnValue();
  // The refused write also removes the stored 已发出, so `found` gives an empty text below and not
  // the older one.
  long.setState({ text: '长'.repeat(200) });
  short.setState({ text: '短' });
  expect([found('long'), found('short')]).toEqual(['', '短']);
  // Loading sets the state before it subscribes and so writes nothing; the one warning comes from
  // the long text.
  expect(told).toHaveBeenCalledOnce();
  full.mockRestore();
  told.mockRestore();
});
