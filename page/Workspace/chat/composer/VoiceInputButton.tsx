/*
 * Turns speech into text through `listen`, which runs from one click to the next or until it gives
 * up. The button keeps the running listener in a ref and passes each settled piece of text to the
 * caller.
 */
import { Mic } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { getSpeechRecognition, listen } from './speech.ts';

interface VoiceInputButtonProps {
  onTranscript: (text: string) => void;
  lang?: string;
}

/** Writes down what is said. It is not there where the browser can't do that. */
export function VoiceInputButton({ onTranscript, lang = 'zh-CN' }: VoiceInputButtonProps) {
  const [Recognition] = useState(() => getSpeechRecognition());
  const [listening, setListening] = useState(false);
  const listener = useRef<ReturnType<typeof listen>>(undefined);
  // Listening outlasts many renders. Without this ref, text would go to the callback of the render
  // in which it began, and the input bar's callback would add it to an outdated draft.
  const deliver = useRef(onTranscript);
  useEffect(() => {
    deliver.current = onTranscript;
  }, [onTranscript]);
  // Leaving the page part must also release the microphone.
  useEffect(() => () => listener.current?.abort(), []);

  if (!Recognition) return null;
  const toggle = () => {
    // This comes before `listen`, which may call `onStop` at once when it can't begin; the later
    // false then wins.
    setListening(!listening);
    if (listening) {
      listener.current?.stop();
      return;
    }
    listener.current = listen(Recognition, {
      lang,
      onText: (text) => deliver.current(text),
      onStop: (reason) => {
        setListening(false);
        addToast(reason, 'error');
      },
    });
  };
  return (
    <span className="relative inline-flex">
      <IconButton
        icon={Mic}
        label={listening ? '停止语音输入' : '语音输入'}
        aria-pressed={listening}
        onClick={toggle}
      />
      {listening && (
        <span className="pointer-events-none absolute top-1 right-1 size-1.5 animate-live rounded-full bg-bad" />
      )}
    </span>
  );
}
