/*
 * Runs whoseData over a table of links against one fixed set of known accounts. Each row gives
 * only the fields that matter to it, and the rest come from defaults in the test body.
 */
import { expect, test } from 'vitest';
import { whoseData, type SignInLink, type Verdict } from './whose-data.ts';

/**
 * One account with a password not yet confirmed, one with it confirmed, and one with neither
 * password nor ids. Without ids no token id can contradict an address, so id 99 with web@ still
 * gets the address question.
 */
const known = {
  'fang@firm.example': { ids: ['17'], password: true, confirmed: false },
  'li@firm.example': { ids: ['18'], password: true, confirmed: true },
  'web@firm.example': { ids: [], password: false, confirmed: false },
};
/**
 * The capital letter differs from the key above: the account must still be found, and the verdict
 * must keep the spelling it was given.
 */
const fang = 'Fang@firm.example';
const asked = { isAwaited: true };
const empty: Verdict = { asks: 'account' };

test.each<[string, Partial<SignInLink>, Verdict]>([
  ['the address in the token', { ...asked, token: { email: fang } }, { opens: fang }],
  [
    'that, whatever the link says',
    { ...asked, token: { email: fang }, email: 'li@firm.example' },
    { opens: fang },
  ],
  [
    'a new address, with the sign of the press',
    { ...asked, isAnswer: true, token: { email: 'new@a.example' } },
    { opens: 'new@a.example' },
  ],
  [
    'a new address without it',
    { ...asked, token: { email: 'new@a.example' } },
    { opens: 'new@a.example', asks: 'account' },
  ],
  [
    'an address that nobody waited for',
    { token: { email: fang } },
    { opens: fang, asks: 'account' },
  ],
  [
    'the id of a password',
    { ...asked, token: { id: '17' }, email: 'x@a.example' },
    { opens: 'fang@firm.example' },
  ],
  ['another id than the address has', { ...asked, token: { email: fang, id: '99' } }, empty],
  ['the same, by the link', { ...asked, isAnswer: true, token: { id: '99' }, email: fang }, empty],
  [
    'an unknown id',
    { ...asked, token: { id: '99' }, email: 'web@firm.example' },
    { opens: 'web@firm.example', asks: 'address' },
  ],
  ['no name at all', { ...asked, email: fang }, { opens: fang, asks: 'password' }],
  [
    'the same, though the press is proven',
    { ...asked, isAnswer: true, email: fang },
    { opens: fang, asks: 'password' },
  ],
  [
    'the same, once the password was given',
    { ...asked, email: 'li@firm.example' },
    { opens: 'li@firm.example', asks: 'address' },
  ],
  [
    'the same, but unchecked',
    { ...asked, isChecked: false, email: 'li@firm.example' },
    { opens: 'li@firm.example', asks: 'password' },
  ],
  [
    'what an unchecked token claims',
    { ...asked, isChecked: false, token: { email: fang, id: '17' } },
    empty,
  ],
  ['an address of the link after eleven minutes', { email: fang }, empty],
  ['a link without an address', { ...asked, email: 'constructor' }, empty],
])('%s', (_what, link, verdict) => {
  // A link is checked but not awaited unless its row says otherwise. The row about eleven minutes
  // relies on this: it gives only an address, isAwaited stays false, and the account question
  // results.
  const plain = { token: {}, isChecked: true, email: '', isAwaited: false, isAnswer: false };
  expect(whoseData({ ...plain, ...link }, known)).toEqual(verdict);
});
