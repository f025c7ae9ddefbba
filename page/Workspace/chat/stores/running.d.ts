/** Ends the answer under way where it stands. The composer is free at once, whatever is still unwinding. */
export declare function stopAnswer(): void;
/** Opens the way for a new answer. Its signal says when nobody waits for it any more. */
export declare function beginAnswer(asker?: AbortSignal): {
    signal: AbortSignal;
    end: () => void;
};
