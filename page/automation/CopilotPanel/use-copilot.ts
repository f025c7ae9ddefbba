import { useEffect, useEffectEvent, useState } from 'react';
import type { AppCategory } from '#bridge/automation/copilot.ts';
import { askBackEnd } from '#page/service/bridge.ts';
import { cannedCopilotReply } from './replies.ts';

export interface CopilotChatMessage {
  role: 'user' | 'ai';
  text: string;
}

const REPLY_AFTER_MS = 800;
const WATCH_EVERY_MS = 3000;

/** The conversation, what the shortcuts hand over, and the application in front. */
export function useCopilot() {
  const [input, setInput] = useState('');
  const [messages, setMessages] = useState<CopilotChatMessage[]>([]);
  const [capture, setCapture] = useState<string>();
  const [category, setCategory] = useState<AppCategory>();
  const [enabled, setEnabled] = useState(true);
  const last = messages.at(-1);
  const asked = last?.role === 'user' ? last : undefined;

  /** False when there is nothing to send, or a reply is being prepared. */
  function send(given: string): boolean {
    const text = given.trim();
    if (!text || asked) return false;
    setMessages([...messages, { role: 'user', text }]);
    return true;
  }

  const reply = useEffectEvent((text: string) =>
    setMessages([...messages, { role: 'ai', text: cannedCopilotReply(text, category) }]),
  );
  useEffect(() => {
    if (!asked) return undefined;
    const timer = setTimeout(() => reply(asked.text), REPLY_AFTER_MS);
    return () => clearTimeout(timer);
  }, [asked]);

  const lookAround = useEffectEvent(() =>
    askBackEnd(async ({ copilot }) => {
      const front = await copilot.activeWindow();
      if (front.success) setCategory(front.category);
      setEnabled((await copilot.getStatus()).enabled);
    }),
  );
  const analyze = useEffectEvent((text: string) => {
    if (!text) return;
    // The user may have changed application a moment ago.
    void lookAround();
    setInput(text);
    send(text);
  });
  useEffect(() => {
    const copilot = globalThis.zideverBridge?.copilot;
    const listeners = [
      copilot?.onAnalyze(({ text }) => analyze(text)),
      copilot?.onScreenshot(({ dataUrl }) => setCapture(dataUrl)),
    ];
    void lookAround();
    const timer = setInterval(() => void lookAround(), WATCH_EVERY_MS);
    return () => {
      clearInterval(timer);
      for (const remove of listeners) remove?.();
    };
  }, []);

  return {
    input,
    setInput,
    messages,
    busy: asked !== undefined,
    send,
    capture,
    setCapture,
    category,
    enabled,
  };
}
