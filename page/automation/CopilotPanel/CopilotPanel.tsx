import { Camera, ClipboardPaste, Send, X } from 'lucide-react';
import { useRef } from 'react';
import { askBackEnd } from '#page/service/bridge.ts';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { actOnEnter } from '#page/ui/fields/keys.ts';
import { MessageField } from '#page/ui/fields/MessageField.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import { Conversation } from './Conversation.tsx';
import { ResizeGrip, TitleBar } from './WindowFrame.tsx';
import { useCopilot } from './use-copilot.ts';

/** The content of the floating window. */
export function CopilotPanel() {
  const { input, setInput, messages, busy, send, capture, setCapture, category, enabled } =
    useCopilot();
  const field = useRef<HTMLTextAreaElement>(null);

  const submit = (): void => {
    if (send(input)) setInput('');
    field.current?.focus();
  };
  const readClipboard = async (): Promise<void> => {
    const content = await askBackEnd(({ copilot }) => copilot.clipboard.read());
    if (!content?.text) return;
    setInput(content.text);
    field.current?.focus();
  };
  const takeScreenshot = async (): Promise<void> => {
    const taken = await askBackEnd(({ copilot }) => copilot.screenshot());
    if (taken?.dataUrl) setCapture(taken.dataUrl);
  };

  return (
    <main id="main-content" className="relative flex h-dvh flex-col border border-edge">
      <TitleBar category={category} onClose={() => field.current?.focus()} />
      <Conversation messages={messages} busy={busy} />
      <div className="space-y-2 px-3 pt-2 pb-3">
        {!enabled && <Notice>快捷键、剪贴板读取和截图需先在「设置」中开启「全局副驾驶」。</Notice>}
        {capture && (
          <div className="flex items-start gap-1">
            <img
              src={capture}
              alt="截图"
              className="max-h-24 min-w-0 rounded-control border border-line"
            />
            <IconButton
              size="small"
              icon={X}
              label="移除截图"
              onClick={() => setCapture(undefined)}
            />
          </div>
        )}
        <MessageField
          ref={field}
          low
          autoFocus
          label="输入请求"
          placeholder="描述你需要的帮助..."
          value={input}
          onChange={setInput}
          onKeyDown={(event) => actOnEnter(event, submit)}
          tools={
            <>
              <IconButton
                icon={ClipboardPaste}
                label="读取剪贴板"
                onClick={() => void readClipboard()}
              />
              <IconButton icon={Camera} label="截图" onClick={() => void takeScreenshot()} />
              <IconButton
                primary
                icon={Send}
                label="发送"
                disabled={busy || !input.trim()}
                onClick={submit}
              />
            </>
          }
        />
      </div>
      <ResizeGrip />
    </main>
  );
}
