import type { SlashCommand, SolutionDefinition } from '#page/solutions/records.ts';
import { useAdaptiveUIStore } from '#page/Workspace/shared/learning/adaptive-store.ts';
import { WorkspaceNavStore } from '#page/Workspace/shared/navigation/nav-store.ts';
import { sendChatMessage } from '../engine/send.ts';
import { DraftStore } from '../stores/draft-store.ts';
import { ChatMessageStore } from '../stores/message-store.ts';
import type { ChatAttachment } from '../stores/records.ts';
import { DOCTOR_COMMAND } from './slash-commands.ts';
import { runDoctor } from './doctor.ts';

/** Sends a question at once, whatever is under way. False when it could not be sent. */
export async function ask(
  question: string,
  solution: SolutionDefinition,
  files: ChatAttachment[] = [],
): Promise<boolean> {
  void useAdaptiveUIStore.getState().trackTabSwitch(solution.id, 'chat_send');
  try {
    await sendChatMessage(question, solution, undefined, { files });
    return true;
  } catch (error) {
    console.error('[Chat]', error);
    ChatMessageStore.getState().setLoading(false);
    return false;
  }
}

/** Whatever goes along is named in the question. */
function naming(text: string, files: ChatAttachment[]): string {
  if (files.length === 0) return text;
  const names = files.map(({ name }) => `📎 ${name}`).join('\n');
  return text ? `${text}\n\n${names}` : `请处理以下文件：\n${names}`;
}

/** Offline answers tell people to type this for the calculators. */
export const startsWithCalc = (draft: string): boolean => /^\/calc(?:\s|$)/i.test(draft);

/** Sends what stands in the composer, once the answer before has ended. What can't be sent comes back. */
export async function askFromComposer(solution: SolutionDefinition): Promise<boolean> {
  const { draft, attachments, clearDraft, setDraft, setAttachments } = DraftStore.getState();
  // Whatever follows the command is a question, and is sent.
  if (draft.trim().toLowerCase() === '/calc') {
    setDraft('');
    WorkspaceNavStore.getState().setActiveTab('tools');
    return true;
  }
  const text = draft.trim();
  if ((!text && attachments.length === 0) || ChatMessageStore.getState().isLoading) return true;
  clearDraft();
  const sent = await ask(naming(text, attachments), solution, attachments);
  const since = DraftStore.getState();
  if (!sent && !since.draft && since.attachments.length === 0) {
    setDraft(draft);
    setAttachments(attachments);
  }
  return sent;
}

/** Sends a question of the welcome screen with the files that are picked; a text begun in the composer stays. */
export async function askScenario(prompt: string, solution: SolutionDefinition): Promise<boolean> {
  const { attachments, setAttachments } = DraftStore.getState();
  if (ChatMessageStore.getState().isLoading) return true;
  setAttachments([]);
  return ask(naming(prompt, attachments), solution, attachments);
}

/** Does what a slash command stands for, or writes its name for the user to go on. */
export async function runCommand(
  command: SlashCommand,
  solution: SolutionDefinition,
): Promise<boolean> {
  const { setDraft } = DraftStore.getState();
  setDraft('');
  if (command.cmd === DOCTOR_COMMAND.cmd) await runDoctor(solution);
  else if (command.toolId) return ask(command.description ?? command.label, solution);
  else setDraft(`${command.label} `);
  return true;
}
