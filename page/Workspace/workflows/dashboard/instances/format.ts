import { formatFixed } from '#page/ui/format/index.ts';

/** 2.5s */
export const formatSeconds = (ms: number): string => `${formatFixed(ms / 1000, 1)}s`;
