import type { ChatMessage } from '../stores/records.ts';
export type Changes = Partial<Omit<ChatMessage, 'id'>>;
/** An answer's message while it is being written. */
export interface Answer {
    /** Text that arrives: the screen follows with the next frame, however many pieces that is. */
    write: (text: string) => void;
    /** What comes beside the text. */
    set: (changes: Changes) => void;
    /** Whether the one who speaks now has said nothing yet. */
    isEmpty: () => boolean;
    /** The speaker broke off and another one answers instead; until then the half answer stays. */
    startOver: () => void;
    finish: (changes?: Changes) => void;
    /** Nobody waits any more. What has come stays; where nothing has, the message goes. */
    stop: () => void;
    /** Nobody is left to answer: says why, below whatever came before. */
    giveUp: (reason: string) => void;
}
/** Writes the message `id`, in which `intro` stands before the text. */
export declare function openAnswer(id: string, intro: string): Answer;
/** Ends an answer; one that says nothing and brings nothing is none. */
export declare function finishWith(extras: Changes, answer: Answer): void;
