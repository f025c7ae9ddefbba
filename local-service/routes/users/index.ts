import { signInRoutes } from './sign-in.ts';
import { solutionRoutes } from './solutions.ts';
import { webRoutes } from './web.ts';

/** Signing in, and the solutions on offer. */
export const userRoutes = [...signInRoutes, ...solutionRoutes, ...webRoutes];
