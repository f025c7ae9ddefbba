export interface Patience {
    signal: AbortSignal;
    /** Something has come: the time begins anew. */
    heard: () => void;
    end: () => void;
}
/** Gives a request up when the service stays silent, or when the asker wants it. */
export declare function whileHeard(asker: AbortSignal): Patience;
