/*
 * Connects the browser addresses for sign-in, legal texts and editor pages with the functions that
 * answer them. The login and register forms come in pairs: GET draws the page with the ref from
 * the query, POST hands the submitted body to the service's accounts.
 */
import { routes, type Ask } from '../../http/routes.ts';
import { accountChoicePage, enter, forgottenPage, signInPage } from '../../web/sign-in.ts';
import { knowledgeBasePage, privacyPage, solutionsPage, termsPage } from '../../web/texts.ts';

/**
 * Without a ref in the query the page gets an empty string, not null.
 */
const ref = ({ query }: Ask<never>) => ({ ref: query.get('ref') ?? '' });

/** What the program opens in the system's browser. */
export const webRoutes = routes({
  'GET /api/v1/auth/oauth/google': accountChoicePage,
  'GET /user/login': (ask) => signInPage('login', ref(ask)),
  'POST /user/login': ({ service, body }) => enter(service.accounts, 'login', body),
  'GET /user/register': (ask) => signInPage('register', ref(ask)),
  'POST /user/register': ({ service, body }) => enter(service.accounts, 'register', body),
  'GET /user/forgot-password': () => forgottenPage(),
  'POST /user/forgot-password': ({ body }) => forgottenPage(String(body.email)),
  'GET /terms': termsPage,
  'GET /privacy': privacyPage,
  'GET /admin/solutions': solutionsPage,
  'GET /developer/kb-studio/{id}/edit': ({ path }) => knowledgeBasePage(path.id),
});
