/** So long a request may go without a single byte; after that nobody is going to answer. */
const SILENCE_MS = 120_000;

export interface SilenceTimeout {
  signal: AbortSignal;
  /** Something has come: the time begins anew. */
  heard: () => void;
  end: () => void;
}

/** Gives a request up when the service stays silent, or when the asker wants it. */
export function whileHeard(asker: AbortSignal): SilenceTimeout {
  const silence = new AbortController();
  const giveUp = () => silence.abort(new DOMException('no byte came in time', 'TimeoutError'));
  let timer = setTimeout(giveUp, SILENCE_MS);
  return {
    signal: AbortSignal.any([asker, silence.signal]),
    heard: () => {
      clearTimeout(timer);
      timer = setTimeout(giveUp, SILENCE_MS);
    },
    end: () => clearTimeout(timer),
  };
}
