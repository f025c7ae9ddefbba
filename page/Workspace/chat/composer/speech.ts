/** What the browser's speech recognition looks like; its types aren't part of the language's library. */
export interface Recognizer {
  continuous: boolean;
  interimResults: boolean;
  lang: string;
  onresult: ((event: RecognitionResults) => void) | null;
  onerror: ((event: { error: string }) => void) | null;
  onend: (() => void) | null;
  start(): void;
  stop(): void;
  abort(): void;
}

interface RecognitionResults {
  resultIndex: number;
  results: ArrayLike<{ isFinal: boolean; 0?: { transcript: string } }>;
}

type RecognizerClass = new () => Recognizer;

export function getSpeechRecognition(): RecognizerClass | undefined {
  const { webkitSpeechRecognition, SpeechRecognition } = globalThis as {
    webkitSpeechRecognition?: RecognizerClass;
    SpeechRecognition?: RecognizerClass;
  };
  return webkitSpeechRecognition ?? SpeechRecognition;
}

interface Listener {
  lang: string;
  onText: (text: string) => void;
  /** It can't go on, for this reason. */
  onStop: (reason: string) => void;
}

const NO_MICROPHONE = ['not-allowed', 'service-not-allowed', 'audio-capture'];

/** Silence ends a recognizer, and so do we: neither is a failure. */
const HARMLESS = ['no-speech', 'aborted'];

/** Listens until it is told to stop, also across pauses in speaking. Answers how to stop it. */
export function listen(Recognition: RecognizerClass, { lang, onText, onStop }: Listener) {
  let wanted = true;
  let current: Recognizer | undefined;

  const giveUp = (reason: string) => {
    if (!wanted) return;
    wanted = false;
    onStop(reason);
  };
  const begin = () => {
    const recognizer = new Recognition();
    current = recognizer;
    Object.assign(recognizer, { continuous: true, interimResults: false, lang });
    recognizer.onresult = ({ results, resultIndex }) => {
      const fresh = Array.from(results).slice(resultIndex);
      const text = fresh
        .filter(({ isFinal }) => isFinal)
        .map((result) => result[0]?.transcript ?? '')
        .join('')
        .trim();
      if (text) onText(text);
    };
    // oxlint-disable-next-line unicorn/prefer-add-event-listener -- the three belong together
    recognizer.onerror = ({ error }) => {
      if (HARMLESS.includes(error)) return;
      giveUp(
        NO_MICROPHONE.includes(error)
          ? '无法使用麦克风，请检查设备和权限'
          : '语音识别服务不可用，语音输入已停止',
      );
    };
    recognizer.onend = () => {
      if (wanted) tryToBegin();
    };
    recognizer.start();
  };
  const tryToBegin = () => {
    try {
      begin();
    } catch {
      giveUp('无法开始语音输入');
    }
  };

  tryToBegin();
  return {
    /** What was said last is still delivered. */
    stop: () => {
      wanted = false;
      try {
        current?.stop();
      } catch {
        current?.abort();
      }
    },
    abort: () => {
      wanted = false;
      current?.abort();
    },
  };
}
