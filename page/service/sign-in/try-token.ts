import { statusOf } from '../errors.ts';
import { exchange, readJson } from '../requests/transport.ts';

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
