/*
 * Checks which address and id accountIn reads from an access token. A token without usable claims
 * must give an empty account, not an error.
 */
import { expect, test } from 'vitest';
import { accountIn } from './token.ts';

/**
 * Only the middle part matters: accountIn reads neither the header nor the signature.
 */
const token = (claims: object): string =>
  `e30.${Buffer.from(JSON.stringify(claims)).toString('base64url')}.c2ln`;

test.each([
  [token({ sub: '17', email: '王芳@firm.example' }), { id: '17', email: '王芳@firm.example' }],
  [token({ sub: 'fang@firm.example' }), { email: 'fang@firm.example' }],
  [token({ sub: '17', preferred_username: 'fang@firm.example' }), { id: '17' }],
  [token({ sub: '17', email: 'fang@firm.example', email_verified: false }), { id: '17' }],
  [token({ sub: 'fang@firm.example', email_verified: 'false' }), {}],
  ['e30.e30=.', {}],
  ['token-from-the-web', {}],
])('%s belongs to %j', (given, account) => expect(accountIn(given)).toEqual(account));
