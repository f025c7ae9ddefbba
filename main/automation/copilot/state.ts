import { PageLink } from '../../support/page-link.ts';

export const copilotPage = new PageLink();

/** Shortcuts, and reading clipboard and screen, need the user's consent. The window and copying don't. */
export const consent = { given: false };
