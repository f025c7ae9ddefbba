import type { Answer, Changes } from '../answer.ts';
/** The body's text as it arrives. */
export declare function piecesOf(response: Response, heard: () => void): AsyncGenerator<string>;
/** Writes an answer that comes in one piece; gives what belongs to it beside the text. */
export declare function readWhole(pieces: AsyncIterable<string>, answer: Answer): Promise<Changes>;
/** The same for a stream of events: one JSON object in each line that begins with "data:". */
export declare function readEvents(pieces: AsyncIterable<string>, answer: Answer): Promise<Changes>;
