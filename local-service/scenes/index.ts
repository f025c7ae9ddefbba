import type { Scene } from '../chat/scene.ts';
import { generalScene } from './general.ts';

/** Everything the experts can speak about: one file each. */
export const scenes: Scene[] = [];
export { generalScene };
