import { attach } from '#page/Workspace/chat/composer/attach/attachments.ts';
import { toBegunQuestion } from '#page/Workspace/chat/composer/begin-question.ts';
import type { ToolDefinition } from '#page/solutions/tool-records.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { chooseFiles } from '#page/ui/fields/choose-files.ts';
import { useToolTexts } from './texts.ts';
import { ToolForm } from './ToolForm.tsx';

/** For a tool that only reads files: they go along with a question to the expert, who does the work. */
export function ChatToolCard({ tool }: { tool: ToolDefinition }) {
  const texts = useToolTexts();
  const choose = async (): Promise<void> => {
    const files = await chooseFiles({ accept: tool.acceptTypes?.join(), multiple: true });
    if (files.length === 0) return;
    attach(files);
    toBegunQuestion(texts.handOver + tool.name)();
  };
  return (
    <ToolForm
      tool={tool}
      onRun={() => void choose()}
      buttons={
        <Button type="submit" wide>
          {texts.choose}
        </Button>
      }
    />
  );
}
