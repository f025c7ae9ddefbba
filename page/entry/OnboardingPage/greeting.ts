import type { AuthUser } from '#page/service/sign-in/auth-user.ts';

/** What to call somebody: by the first name, else by the mailbox. */
export const firstName = (user: Pick<AuthUser, 'name' | 'email'> | null): string =>
  user?.name?.split(' ')[0] || user?.email?.split('@')[0] || '你好';
