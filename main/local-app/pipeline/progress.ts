import { PageLink } from '../../support/page-link.ts';

/** The window that follows the runs, and that the user is asked in. */
export const page = new PageLink();
