import { PageLink } from '../../support/page-link.ts';

/** Where the progress of batches and pipelines goes. */
export const progress = new PageLink();
