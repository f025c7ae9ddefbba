/**
 * Describes a user by four texts, none of which may be missing.
 */
export interface Account {
  id: string;
  email: string;
  name: string;
  role: string;
}
