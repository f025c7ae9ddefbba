import { publicRoutes, type PublicRequest } from '#local-service/http/routes.ts';
import { accountChoicePage, enter, forgottenPage, signInPage } from '#local-service/web/sign-in.ts';
import {
  knowledgeBasePage,
  privacyPage,
  solutionsPage,
  termsPage,
} from '#local-service/web/texts.ts';

const ref = ({ query }: PublicRequest) => ({ ref: query.get('ref') ?? '' });

/** What the program opens in the system's browser. */
export const webRoutes = publicRoutes({
  'GET /api/v1/auth/oauth/google': accountChoicePage,
  'GET /user/login': (request) => signInPage('login', ref(request)),
  'POST /user/login': ({ service, body }) => enter(service.accounts, 'login', body),
  'GET /user/register': (request) => signInPage('register', ref(request)),
  'POST /user/register': ({ service, body }) => enter(service.accounts, 'register', body),
  'GET /user/forgot-password': () => forgottenPage(),
  'POST /user/forgot-password': ({ body }) => forgottenPage(String(body.email)),
  'GET /terms': termsPage,
  'GET /privacy': privacyPage,
  'GET /admin/solutions': solutionsPage,
  'GET /developer/kb-studio/{id}/edit': ({ path }) => knowledgeBasePage(path.id),
});
