import { optional, parseJson, record, text } from '#page/service/requests/schema.ts';

const claims = record({
  email: optional(text),
  preferred_username: optional(text),
  sub: optional(text),
});

/** The address of the account that an access token itself names, where it is of the kind that names one. */
export function accountOf(token: string): string | undefined {
  const [, body = ''] = token.split('.');
  try {
    const bytes = Uint8Array.from(atob(body.replace(/-/g, '+').replace(/_/g, '/')), (letter) =>
      letter.charCodeAt(0),
    );
    const {
      email,
      preferred_username: name,
      sub,
    } = claims(parseJson(new TextDecoder().decode(bytes)));
    return [email, name, sub].find((one) => one?.includes('@'));
  } catch {
    return undefined;
  }
}
