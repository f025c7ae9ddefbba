import { useConnectivityStore } from '#page/session/connectivity.ts';
import { ServiceError } from '#page/service/errors.ts';
import { useLocalFeedbackStore } from '#page/Workspace/shared/learning/feedback-store.ts';
import { ChatMessageStore } from '../stores/message-store.ts';
import { beginAnswer, reasonOf } from '../stores/running.ts';
import { startProposedActions } from './actions.ts';
import { readAttachments } from './attached-files.ts';
import { openAnswer, persistAnswer, persistGrowing, type Answer } from './answer.ts';
import { replyOffline } from './offline.ts';
import type { AgentQuery, Asked } from './query.ts';
import {
  failedText,
  introOf,
  missingFiles,
  SIGN_IN_EXPIRED,
  withFiles,
  withInstruction,
} from './texts.ts';
import { SignInExpired, streamViaHttp } from './transports/http/stream.ts';
import { streamViaAgentSocket } from './transports/socket/stream.ts';

/** An answer that takes longer speaks against its agent. */
const SLOW_MS = 15_000;
/** A longer answer within that time speaks for its agent. */
const USEFUL_LENGTH = 50;

/** The banner and the status in the header agree with what just happened to a question. */
function reportService(answered: boolean): void {
  const { mode, checkConnectivity } = useConnectivityStore.getState();
  if (answered !== (mode === 'online')) void checkConnectivity();
}

/** Has the service answer, and stores what came of it. */
export async function answerOnline(asked: Asked, callerSignal?: AbortSignal): Promise<void> {
  const begun = performance.now();
  const { agent, solution, decision, files } = asked;
  const content = introOf(decision, agent.role);
  const { addMessage } = ChatMessageStore.getState();
  const id = addMessage({
    role: 'assistant',
    content,
    agentRole: agent.role,
    agentBaseUrl: agent.baseUrl,
    streaming: true,
  });
  const { signal, end } = beginAnswer(id, callerSignal);
  const answer = openAnswer(id, content);
  let conversationId = '';
  /** At once, so that a half answer is stored before the next question. */
  const stop = (): void => {
    answer.stop(reasonOf(signal));
    persistAnswer(id, conversationId);
    end();
  };
  signal.addEventListener('abort', stop);

  try {
    conversationId = await asked.conversationId;
    const blocks = await readAttachments(files, agent, signal);
    answer.introduce(missingFiles(blocks));
    const question = withFiles(asked.question, blocks);
    const query: AgentQuery = {
      agent,
      text: withInstruction(question, decision.domainInstruction),
      conversationId,
      memory: await asked.memory,
      billing: asked.billing,
      isResume: asked.isResume,
    };
    const endPersisting = persistGrowing(id, conversationId, answer);
    await streamAnswer(query, answer, signal).finally(endPersisting);
    reportService(true);
  } catch (error) {
    if (!signal.aborted) reportService(false);
    const reply = signal.aborted ? '' : await failureReply(error, asked);
    if (signal.aborted) return;
    answer.giveUp(reply, error instanceof ServiceError ? 'service' : 'connection');
    persistAnswer(id, conversationId);
    return;
  } finally {
    signal.removeEventListener('abort', stop);
    end();
  }

  const message = persistAnswer(id, conversationId);
  if (!message || message.cutOff) return;
  // Nothing is done by itself where nobody looks: then it waits for a press.
  if (ChatMessageStore.getState().messages.includes(message)) {
    startProposedActions(message.localActions, id);
  }
  recordFeedback(
    solution.id,
    agent.role,
    asked.question,
    message.content,
    performance.now() - begun,
  );
}

/** Over the agent's socket, or else over HTTP. */
async function streamAnswer(query: AgentQuery, answer: Answer, signal: AbortSignal): Promise<void> {
  try {
    await streamViaAgentSocket(query, answer, signal);
  } catch {
    signal.throwIfAborted();
    answer.startOver();
    await streamViaHttp(query, answer, signal);
  }
}

/** Why there is no answer, with what this computer knows about the question itself. */
async function failureReply(error: unknown, asked: Asked): Promise<string> {
  if (error instanceof SignInExpired) return SIGN_IN_EXPIRED;
  const failure = failedText(asked.agent.role, error);
  const { source, content } = await replyOffline(asked);
  // What was to be remembered is: nobody else was needed for that.
  if (source === 'memory') return content;
  // Nobody who was reached, and refused, is to be told to go online.
  const isNoHelp = source === 'fallback' || (source === 'pattern' && error instanceof ServiceError);
  return isNoHelp ? failure : `${failure}\n\n---\n\n${content}`;
}

function recordFeedback(
  solutionId: string,
  role: string,
  question: string,
  text: string,
  ms: number,
): void {
  const { recordTimeout, recordPositive } = useLocalFeedbackStore.getState();
  if (ms > SLOW_MS) void recordTimeout(solutionId, role, Math.round(ms));
  else if (text.length > USEFUL_LENGTH) void recordPositive(solutionId, role, question);
}
