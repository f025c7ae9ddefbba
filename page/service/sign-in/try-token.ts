import { statusOf } from '../errors.ts';
import { exchange } from '../requests/transport.ts';

/** Anything will do that the service answers for the holder of a token only. */
const OWN_DATA = '/api/v1/users/me/solution-role';

/** What the service says to a token that came from elsewhere. Out of reach, or in trouble, it says nothing. */
export async function tryToken(token: string): Promise<'accepted' | 'refused' | 'unknown'> {
  const headers = { Authorization: `Bearer ${token}` };
  try {
    await exchange(OWN_DATA, { headers, query: { solution_id: 'law-firm' } }, async (response) =>
      response.text(),
    );
    return 'accepted';
  } catch (error) {
    return [401, 403].includes(statusOf(error) ?? 0) ? 'refused' : 'unknown';
  }
}
