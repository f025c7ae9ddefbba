/*
 * Checks which address, if any, accountOf reads from a token.
 */
import { expect, test } from 'vitest';
import { accountOf } from './token-account.ts';

/**
 * Encodes the claims as UTF-8 in base64url, so the Chinese address also tests the byte decoding.
 */
const token = (claims: object): string =>
  `e30.${Buffer.from(JSON.stringify(claims)).toString('base64url')}.c2ln`;

test.each([
  [token({ sub: '17', email: '王芳@firm.example' }), '王芳@firm.example'],
  [token({ sub: 'fang@firm.example' }), 'fang@firm.example'],
  [token({ sub: '17' }), undefined],
  ['e30.e30=.', undefined],
  ['token-from-the-web', undefined],
])('%s belongs to %s', (given, account) => expect(accountOf(given)).toBe(account));
