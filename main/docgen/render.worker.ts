/*
 * Entry point of the rendering thread: hands `render` to `serve`.
 */
import { serve } from '../support/workers/serve.ts';
import { render } from './engines.ts';

serve(render);
