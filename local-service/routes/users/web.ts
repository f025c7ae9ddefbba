/*
 * Connects the addresses that open in a browser with the functions that build their pages. Sign-in
 * and registration share one page function and one submit function, told apart by the words login
 * and register. A GET shows the form, and a POST hands the submitted body on, together with the
 * service's accounts where somebody signs in or registers.
 */
import { publicRoutes, type PublicRequest } from '#local-service/http/routes.ts';
import { accountChoicePage, enter, forgottenPage, signInPage } from '#local-service/web/sign-in.ts';
import {
  knowledgeBasePage,
  privacyPage,
  solutionsPage,
  termsPage,
} from '#local-service/web/texts.ts';

/**
 * Takes ref and state from the address to the form page, with an empty string for one that is
 * absent.
 */
const carried = ({ query }: PublicRequest) => ({
  ref: query.get('ref') ?? '',
  state: query.get('state') ?? '',
});

/** What the program opens in the system's browser. */
export const webRoutes = publicRoutes({
  'GET /api/v1/auth/oauth/google': ({ query }) => accountChoicePage(query.get('state') ?? ''),
  'GET /user/login': (request) => signInPage('login', carried(request)),
  'POST /user/login': ({ service, body }) => enter(service.accounts, 'login', body),
  'GET /user/register': (request) => signInPage('register', carried(request)),
  'POST /user/register': ({ service, body }) => enter(service.accounts, 'register', body),
  'GET /user/forgot-password': () => forgottenPage(),
  'POST /user/forgot-password': ({ body }) => forgottenPage(String(body.email)),
  'GET /terms': termsPage,
  'GET /privacy': privacyPage,
  'GET /admin/solutions': solutionsPage,
  'GET /developer/kb-studio/{id}/edit': ({ path }) => knowledgeBasePage(path.id),
});
