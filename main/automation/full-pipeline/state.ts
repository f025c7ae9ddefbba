/*
 * Holds one `PageLink` that every importer of this module shares.
 */
import { PageLink } from '../../support/page-link.ts';

export const page = new PageLink();
