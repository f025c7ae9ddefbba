/*
 * Draws one message: a question as plain text in a bubble, an answer as Markdown followed by the
 * cards, badges and buttons that its fields call for. An answer sits inside a boundary that falls
 * back to its plain text if drawing fails, so one bad message doesn't take the conversation with
 * it. Several parts wait until streaming has ended, because they judge or use the finished text.
 */
import { memo } from 'react';
import { list } from '#page/service/requests/schema.ts';
import { lazily } from '#page/ui/states/lazily.tsx';
import { cx } from '#page/ui/look/cx.ts';
import { Markdown } from '#page/ui/markdown/index.tsx';
import { PlainText } from '#page/ui/markdown/PlainText.tsx';
import { RenderBoundary } from '#page/ui/states/RenderBoundary.tsx';
import { AnswerConfidenceBadge } from '../cards/confidence/AnswerConfidenceBadge.tsx';
import { confidenceBubbleClass } from '../cards/confidence/grades.ts';
import { OrchestrationPanel } from '../cards/experts/OrchestrationPanel.tsx';
import { isPaperLoopAnswer, PaperTradingLoopCard } from '../cards/PaperTradingLoopCard.tsx';
import { MessageSources } from '../cards/sources/MessageSources.tsx';
import { WorkflowInstanceCard } from '../cards/workflow/WorkflowInstanceCard.tsx';
import { WorkflowSuggestionStarter } from '../cards/workflow/WorkflowSuggestionStarter.tsx';
import { bringsMore } from '../engine/answer.ts';
import { withoutIntro } from '../engine/texts.ts';
import { AnswerExportToolbar } from '../export/AnswerExportToolbar.tsx';
import { AnswerLinkRenderer } from '../links/AnswerLinkRenderer.tsx';
import { withCutOff } from '../stores/cut-off.ts';
import type { ChatMessage } from '../stores/records.ts';
import { answerSource } from '../stores/schemas.ts';

/**
 * Loaded when an answer with local actions is first drawn, so that conversations without any don't
 * fetch the panel.
 */
const LocalActionsPanel = lazily(
  async () => (await import('../actions/LocalActionsPanel.tsx')).LocalActionsPanel,
);

/** Shorter answers are not worth taking along. */
const EXPORT_FROM = 50;

interface MessageProps {
  /**
   * The memo below compares this by identity. A change must come as a new object; a message
   * altered in place would not be drawn again.
   */
  message: ChatMessage;
}

/**
 * Shown as typed, with its line breaks; Markdown signs in a question have no effect.
 */
const Question = ({ message }: MessageProps) => (
  <div className="ml-auto w-fit max-w-4/5 rounded-panel bg-selected px-3.5 py-2 text-reading wrap-anywhere whitespace-pre-wrap">
    {message.content}
  </div>
);

/** The text of an answer, in a frame that shows how sure it is. */
const AnswerText = ({
  message: { content, cutOff, streaming = false, confidence },
}: MessageProps) => (
  <div
    className={cx(
      'rounded-panel border px-4 py-3.5',
      confidenceBubbleClass(confidence) ?? 'border-line bg-surface',
    )}
  >
    {streaming && content === '' ? (
      <p className="prose">
        <span className="caret" />
      </p>
    ) : (
      <Markdown
        text={withCutOff(content, cutOff)}
        streaming={streaming}
        link={AnswerLinkRenderer}
      />
    )}
  </div>
);

function Answer({ message }: MessageProps) {
  // What is exported ends at answerLength, and slice takes the whole text if that is undefined.
  // With 120 characters and an answerLength of 80, the first 80 go into the export.
  const { id, content, answerLength, cutOff, streaming, orchestration, confidence } = message;
  const { workflowInstance, workflowSuggestion } = message;
  // Stored sources may be anything that was once written, so they are checked here before the
  // toolbar and the source list get them.
  const sources = list(answerSource)(message.sources);
  // The whole content counts, including an intro that the export leaves out: 50 characters are too
  // few, 51 enough.
  const exportable = !streaming && content.length > EXPORT_FROM;
  // An answer that is still streaming gets its frame even without text, for the caret. The notice
  // that only suggestions were given waits for the end, since before that an empty text just means
  // that nothing has arrived. A started workflow takes the place of its suggestion, so the two
  // never stand together.
  return (
    // Beside another panel there is no room to give away.
    <div className="w-4/5 space-y-3 @max-md:w-full">
      {(streaming || content) && <AnswerText message={message} />}
      {!streaming && !withoutIntro(content) && !bringsMore(message) && (
        <p className="text-muted">（回答只有工作流或操作建议，未随对话保存）</p>
      )}
      {orchestration && <OrchestrationPanel {...orchestration} />}
      {(confidence !== undefined || exportable) && (
        <div className="flex items-center">
          {confidence !== undefined && <AnswerConfidenceBadge score={confidence} />}
          <div className="ml-auto">
            {exportable && (
              <AnswerExportToolbar
                content={withoutIntro(withCutOff(content.slice(0, answerLength), cutOff))}
                sources={sources}
              />
            )}
          </div>
        </div>
      )}
      {!streaming && isPaperLoopAnswer(content) && <PaperTradingLoopCard content={content} />}
      {!streaming && message.localActions && <LocalActionsPanel message={message} />}
      <MessageSources sources={sources} />
      {workflowInstance && (
        <WorkflowInstanceCard
          instance={workflowInstance}
          startedBy={workflowSuggestion ? undefined : message.agentRole}
        />
      )}
      {workflowSuggestion && !workflowInstance && (
        <WorkflowSuggestionStarter given={workflowSuggestion} messageId={id} />
      )}
    </div>
  );
}

/** One message with everything that belongs to it; drawn again only when the message itself has changed. */
export const ChatMessageBubble = memo(function ChatMessageBubble({ message }: MessageProps) {
  // Decided before the boundary: only answers have parts that read structured data.
  if (message.role === 'user') return <Question message={message} />;
  return (
    <RenderBoundary
      data={message}
      fallback={<PlainText text={withCutOff(message.content, message.cutOff)} />}
    >
      <Answer message={message} />
    </RenderBoundary>
  );
});
