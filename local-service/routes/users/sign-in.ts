/*
 * Offers login, registration and token renewal as public routes, passing the entries on to the
 * account service as strings. Login and a completed registration answer in the same shape.
 */
import { publicRoutes, textOf } from '#local-service/http/routes.ts';
import type { Account, Tokens } from '#local-service/core/account.ts';

/**
 * Without a list of allowed solutions the key is left out altogether, so a client can tell "no
 * list" from an empty one.
 */
const signedIn = ({ access_token, refresh_token, ...account }: Account & Tokens) => ({
  access_token,
  refresh_token,
  username: account.name,
  role: account.role,
  user_id: account.id,
  ...(account.allowedSolutions && { allowed_solutions: account.allowedSolutions }),
});

export const signInRoutes = publicRoutes({
  'POST /api/v1/users/login': ({ service, body }) =>
    signedIn(service.accounts.signIn(textOf(body.email), textOf(body.password))),

  'POST /api/v1/users/register': ({ service, body }) => {
    const { email, password, username } = body;
    const account = service.accounts.signUp(textOf(email), textOf(password), textOf(username));
    // Registration may end without an account; the client then gets a message and no tokens.
    return account ? signedIn(account) : { message: '注册成功，请查收确认邮件' };
  },

  'POST /api/v1/users/resend-verification': ({ query }) => ({
    message: `演示服务不发送邮件：已当作发往 ${query.get('email') ?? ''}`,
  }),

  'POST /api/v1/users/refresh': ({ service, body }) =>
    service.accounts.renew(textOf(body.refresh_token)),
});
