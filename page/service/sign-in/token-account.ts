import { optional, parseJson, record, text } from '../requests/schema.ts';

const claims = record({
  email: optional(text),
  email_verified: (verified) => verified !== false,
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
    const email = [given.email_verified && given.email, given.sub].find(
      (one) => one && one.includes('@'),
    );
    return {
      ...(email && { email }),
      ...(given.sub && !given.sub.includes('@') && { id: given.sub }),
    };
  } catch {
    return {};
  }
}
