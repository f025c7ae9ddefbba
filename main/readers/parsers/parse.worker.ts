/*
 * Hands `parse` to `serve`, and does nothing else.
 */
import { serve } from '../../support/workers/serve.ts';
import { parse } from './parse.ts';

serve(parse);
