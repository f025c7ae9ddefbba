import { PageLink } from '../../support/page-link.ts';

export const page = new PageLink();

/** Ends the commands that still run when the program quits. */
export const stopping = new AbortController();
