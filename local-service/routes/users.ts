/*
 * Handles sign-in, registration and token renewal through the account service, and derives a
 * solution role from the account of the request. Body fields are turned into strings before they
 * reach the service.
 */
import { routes, type Ask } from '../http/routes.ts';
import type { Account, Tokens } from '../accounts.ts';

const text = (value: unknown) => (typeof value === 'string' ? value : '');

/**
 * Fields are picked by name, so a new account field stays out of the reply until it is listed
 * here.
 */
const signedIn = ({ access_token, refresh_token, ...account }: Account & Tokens) => ({
  access_token,
  refresh_token,
  username: account.name,
  role: account.role,
  user_id: account.id,
  ...(account.allowedSolutions && { allowed_solutions: account.allowedSolutions }),
});

export const signInRoutes = routes({
  'POST /api/v1/users/login': ({ service, body }) =>
    signedIn(service.accounts.signIn(text(body.email), text(body.password))),

  'POST /api/v1/users/register': ({ service, body }) => {
    const { email, password, username } = body;
    // No account back means that there are no tokens to send yet, so the reply is a message.
    const account = service.accounts.signUp(text(email), text(password), text(username));
    return account ? signedIn(account) : { message: '注册成功，请查收确认邮件' };
  },

  'POST /api/v1/users/resend-verification': ({ query }) => ({
    message: `演示服务不发送邮件：已当作发往 ${query.get('email') ?? ''}`,
  }),

  'POST /api/v1/users/refresh': ({ service, body }) =>
    service.accounts.renew(text(body.refresh_token)),
});

export const userRoutes = routes({
  'GET /api/v1/users/me/solution-role': ({ account }: Ask<never>) => ({
    solution_role: account?.role === 'admin' ? 'owner' : 'consultant',
    sub_account_id: `sub_${account?.id}`,
  }),
});
