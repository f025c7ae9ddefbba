/*
 * Joins the input bar to the stored draft and puts the command menu and the notice of missing
 * files above it. What is typed goes through `write`, which stores the draft and notes whether it
 * begins with a slash. From there a question leaves through `send` and a command through `choose`,
 * and both hand their promise to `report`.
 */
import { X } from 'lucide-react';
import { useMemo, useState, type RefObject } from 'react';
import { useStore } from 'zustand';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import type { SlashCommand, SolutionDefinition } from '#page/solutions/records.ts';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { actOnEnter } from '#page/ui/fields/keys.ts';
import { Notice } from '#page/ui/states/Notice.tsx';
import { DraftStore } from '../stores/draft-store.ts';
import { ChatMessageStore } from '../stores/message-store.ts';
import { askFromComposer, startsWithCalc, runCommand } from './asking.ts';
import { CHAT_INPUT_LIMIT, ChatInputBar } from './ChatInputBar.tsx';
import { commandsFor } from './slash-commands.ts';
import { SlashCommandMenu } from './SlashCommandMenu.tsx';

interface ComposerProps {
  solution: SolutionDefinition;
  field: RefObject<HTMLTextAreaElement | null>;
  /** Hears whether each question could be sent. */
  report: (sending: Promise<boolean>) => void;
}

/** The composer with the commands that a slash brings up. */
export function Composer({ solution, field, report }: ComposerProps) {
  const { draft, attachments, missing, setDraft, setAttachments, forgetMissing } =
    useStore(DraftStore);
  const isLoading = useStore(ChatMessageStore, (chat) => chat.isLoading);
  const role = useAuthStore((state) => state.user?.role);
  const commands = useMemo(() => commandsFor(solution, role), [solution, role]);
  // Set by typing, not derived from the draft alone, so that closing the menu with Escape keeps it
  // closed while the slash still stands there. The next change that leaves a leading slash opens
  // it again.
  const [slashTyped, setSlashTyped] = useState(false);
  // The draft is checked too, because it can be changed in the store without going through
  // `write`, as when it is cleared on sending.
  const slashMode = slashTyped && draft.startsWith('/');

  const write = (text: string) => {
    setDraft(text);
    setSlashTyped(text.startsWith('/'));
  };
  // The limit is checked here as well as on the button, since Enter comes here without passing the
  // button. An empty draft or an answer under way is handled in `askFromComposer`, which reports
  // true for both.
  const send = () => {
    if (draft.length <= CHAT_INPUT_LIMIT) report(askFromComposer(solution));
  };
  const choose = (command: SlashCommand) => {
    setSlashTyped(false);
    report(runCommand(command, solution));
  };
  // While the menu is in use, Enter belongs to its own key listener. `/calc` alone or followed by
  // a space is let through to `askFromComposer`; `/calculate` is not.
  const enter = () => {
    if (!slashMode || startsWithCalc(draft)) send();
  };
  return (
    <div className="relative">
      {slashMode && commands.length > 0 && (
        <div className="absolute inset-x-0 bottom-full z-10 mb-2">
          <SlashCommandMenu
            commands={commands}
            query={draft.slice(1)}
            onSelect={choose}
            onClose={() => setSlashTyped(false)}
          />
        </div>
      )}
      {missing.length > 0 && (
        <div className="pb-2">
          <Notice
            tone="warn"
            action={<IconButton size="small" icon={X} label="关闭" onClick={forgetMissing} />}
          >
            请重新添加：{missing.join('、')}（文件已移动、更改，或没有保存在电脑上）
          </Notice>
        </div>
      )}
      <ChatInputBar
        input={draft}
        setInput={write}
        textareaRef={field}
        onKeyDown={(event) => actOnEnter(event, enter)}
        onSend={send}
        onAttach={setAttachments}
        attachedFiles={attachments}
        isLoading={isLoading}
      />
    </div>
  );
}
