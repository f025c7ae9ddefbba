import { isRecord, parseJson, text } from '#page/service/requests/schema.ts';
import type { Answer, Changes } from '../../answer.ts';
import { extrasOf } from '../../extras.ts';
import { teamAfter } from './team.ts';

/** How an answer ends: with what belongs to it beside the text, or with the reason why there is none. */
type Ending = { extras: Changes } | { refusal: string };

/** Writes into the answer what a message of the service says; gives the ending when it is the last one. */
export function applyMessage(message: string, answer: Answer): Ending | undefined {
  const event = parseJson(message);
  if (!isRecord(event)) {
    answer.write(message);
    return undefined;
  }
  switch (event['type']) {
    case 'chat_chunk':
      answer.write(text(event['chunk']));
      return undefined;
    case 'chunk':
      answer.write(text(event['content']));
      return undefined;
    case 'sources':
      answer.set(extrasOf({}, event['sources']));
      return undefined;
    case 'confidence':
      answer.set(extrasOf({ confidence: event['confidence'] ?? event['value'] }));
      return undefined;
    case 'chat_complete':
    case 'done':
      return { extras: extrasOf(event, event['source_citation'], event['sources']) };
    case 'error':
      return { refusal: text(event['message']) || 'WS 错误' };
    case 'auth_required':
      return { refusal: '需要登录后才能使用' };
    default: {
      const orchestration = teamAfter(event, answer.team());
      if (orchestration) answer.set({ orchestration });
      return undefined;
    }
  }
}
