export interface Account {
  id: string;
  email: string;
  name: string;
  role: string;
  allowedSolutions?: string[];
}

export interface Tokens {
  access_token: string;
  refresh_token: string;
}

export interface Accounts {
  /** Signs in, or refuses with the reason that the address stands for. */
  signIn(email: string, password: string): Account & Tokens;
  /** Nothing when the address has to be confirmed first. */
  signUp(email: string, password: string, name: string): (Account & Tokens) | undefined;
  renew(refreshToken: string): Tokens;
  /** Who a valid access token belongs to. */
  find(accessToken: string): Account | undefined;
  /** Ends one access token, or all of them; what renews them stays. */
  expire(accessToken?: string): void;
}
