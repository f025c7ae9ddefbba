import type { Changes } from './answer.ts';
/** An event or an answer of the service, unchecked. */
export type Heard = Record<string, unknown>;
export declare const isRecord: (value: unknown) => value is Heard;
export declare const textOf: (value: unknown) => string;
/** The first of some texts that isn't empty. */
export declare const firstText: (...values: unknown[]) => string;
/** What belongs to an answer beside its text, under the names of its message. */
export declare function extrasOf(heard: Heard, sources: unknown): Changes;
