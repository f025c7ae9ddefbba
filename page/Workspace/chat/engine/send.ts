import { useConnectivityStore } from '#page/session/connectivity.ts';
import { useSolutionStore } from '#page/session/solution-store.ts';
import type { AgentDescriptor } from '#page/service/agents.ts';
import { askBackEnd } from '#page/service/bridge.ts';
import { whileUnderWay } from '#page/service/under-way.ts';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { shorten } from '#page/ui/format/index.ts';
import { useAdaptiveUIStore } from '#page/Workspace/shared/learning/adaptive-store.ts';
import { useLocalFeedbackStore } from '#page/Workspace/shared/learning/feedback-store.ts';
import { ConversationStore } from '../stores/conversation-store.ts';
import { ChatMessageStore } from '../stores/message-store.ts';
import type { ChatAttachment } from '../stores/records.ts';
import { stopAnswer } from '../stores/running.ts';
import { answerHere } from './offline.ts';
import { answerOnline } from './online.ts';
import { routeQueryToAgent, type RoutingDecision } from './routing/route.ts';

interface SendOptions {
  /** The caller's own way to stop; leaving the conversation or asking again stops the answer anyway. */
  signal?: AbortSignal;
  files?: ChatAttachment[];
}

/** Takes a question to its stored answer. What goes wrong stands in the answer; nothing is thrown for it. */
export async function sendChatMessage(
  question: string,
  solution: SolutionDefinition,
  override?: AgentDescriptor,
  { signal, files = [] }: SendOptions = {},
): Promise<void> {
  if (signal?.aborted) return;
  // First of all, so that what there is of the answer before is stored before this question.
  stopAnswer(ChatMessageStore.getState().messages, 'question');
  const isOffline = useConnectivityStore.getState().mode === 'offline';
  const memory = recall(question, solution.id);
  const decision = route(question, solution);
  const agent = decision.agent ?? override ?? solution.agents[0];
  const { trackAgentSwitch } = useAdaptiveUIStore.getState();
  void trackAgentSwitch(solution.id, decision.agentIndex, agent.role);

  // Nothing is awaited before question and answer stand on the screen.
  const isResume = ConversationStore.getState().consumeResumeFlag();
  const conversationId = record(question, solution.id, agent.role);
  const billing = useSolutionStore.getState().getBillingContext();
  const about = { solution, agent, decision, conversationId, memory, billing, isResume };
  const asked = { question, files, ...about };
  const answering = isOffline ? answerHere(asked) : answerOnline(asked, signal);
  await whileUnderWay(`回答「${shorten(question.split('\n', 1)[0]!, 30)}」`, answering);
}

/** The user's memory learns from the question; what it knew before goes along with it. */
async function recall(question: string, solutionId: string): Promise<string> {
  const conversation = ConversationStore.getState().currentConversationId ?? undefined;
  void askBackEnd((bridge) => bridge.memory.learn(question, solutionId, conversation));
  return (await askBackEnd((bridge) => bridge.memory.getPromptText(solutionId))) ?? '';
}

/** Finds who answers and makes that agent the active one. */
function route(question: string, solution: SolutionDefinition): RoutingDecision {
  const { currentAgentIndex, switchAgent } = useSolutionStore.getState();
  const { messages } = ChatMessageStore.getState();
  const decision = routeQueryToAgent(
    question,
    solution,
    currentAgentIndex,
    messages.map(({ content }) => content),
  );
  if (decision.autoRouted && decision.agent) {
    const before = solution.agents[currentAgentIndex]?.role ?? 'unknown';
    switchAgent(decision.agentIndex);
    const { recordSwitch } = useLocalFeedbackStore.getState();
    void recordSwitch(solution.id, before, decision.agent.role, question);
  }
  return decision;
}

/** Shows and stores the question; gives the conversation that it belongs to. */
async function record(question: string, solutionId: string, agentRole: string): Promise<string> {
  const id = ChatMessageStore.getState().addMessage({ role: 'user', content: question });
  const { currentConversationId, createConversation, persistMessage } =
    ConversationStore.getState();
  const conversationId = currentConversationId ?? (await createConversation(solutionId, agentRole));
  persistMessage({ id, conversationId, role: 'user', content: question });
  return conversationId;
}
