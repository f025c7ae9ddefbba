import { statusOf } from '../errors.ts';
import { optional, parseJson, record, text } from '../requests/schema.ts';
import { exchange, readJson } from '../requests/transport.ts';

const claims = record({
  email: optional(text),
  // Some services write it as a text.
  email_verified: (verified) => verified !== false && verified !== 'false',
  sub: optional(text),
});

export interface TokenAccount {
  email?: string;
  /** The service's own id of the account, where that isn't its address. */
  id?: string;
}

/**
 * The account that an access token itself names, where it is of the kind that names one. Only the service can tell
 * whether the token is genuine. Names that users choose for themselves don't count.
 */
export function accountIn(token: string): TokenAccount {
  const [, body = ''] = token.split('.');
  try {
    const bytes = Uint8Array.from(atob(body.replace(/-/g, '+').replace(/_/g, '/')), (letter) =>
      letter.charCodeAt(0),
    );
    const given = claims(parseJson(new TextDecoder().decode(bytes)));
    const email = [given.email, given.sub].find(
      (one) => given.email_verified && one?.includes('@'),
    );
    return {
      ...(email && { email }),
      ...(given.sub && !given.sub.includes('@') && { id: given.sub }),
    };
  } catch {
    return {};
  }
}

/** Anything will do that the service answers for the holder of a token only. */
const OWN_DATA = '/api/v1/users/me/solution-role';
const WORTHLESS = 'not-a-token';

async function answerTo(token: string): Promise<'data' | number | undefined> {
  const options = {
    headers: { Authorization: `Bearer ${token}` },
    query: { solution_id: 'law-firm' },
    timeoutMs: 15_000,
  };
  try {
    await exchange(OWN_DATA, options, (response) => readJson(response, options));
    return 'data';
  } catch (error) {
    return statusOf(error);
  }
}

/** What the service says to a token that came from elsewhere. Out of reach, or in trouble, it says nothing. */
export async function tryToken(token: string): Promise<'accepted' | 'refused' | 'unchecked'> {
  const answer = await answerTo(token);
  if (answer === 'data') return 'accepted';
  if (answer === 401) return 'refused';
  // A user without a role there may be told so, but only one whose token is known.
  const knowsHolder = (answer === 403 || answer === 404) && (await answerTo(WORTHLESS)) === 401;
  return knowsHolder ? 'accepted' : 'unchecked';
}
