import type { Notice } from '../../platform.ts';
import type { Program } from '../outside/opener.ts';

export interface Notifier {
  supported: () => boolean;
  /** Done once the user has clicked, closed or ignored it. True when clicked. */
  show: (notice: Notice, program: Program, signal: AbortSignal) => Promise<boolean>;
}
