/*
 * Presents a suggested workflow with its message, its steps and a start button. It holds no state:
 * the parent says whether a start is under way and does the work in `onStart`.
 */
import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import type { WorkflowSuggestion } from '../../stores/records.ts';
import { WorkflowTrack } from './WorkflowTrack.tsx';

interface WorkflowSuggestionCardProps {
  suggestion: WorkflowSuggestion;
  onStart: () => void;
  starting?: boolean;
}

/** A workflow that the experts offer to run. */
export function WorkflowSuggestionCard(props: WorkflowSuggestionCardProps) {
  const { suggestion, onStart, starting = false } = props;
  // `confidence` is a word here, not a number, and only `high` earns a badge. Nothing has run yet,
  // so each step is drawn as pending; without steps the track is left out.
  const { message, confidence, steps = [] } = suggestion;
  return (
    <Card>
      <h3 className="flex items-center gap-2">
        <Emoji>⚡</Emoji>
        AI 可以直接帮你做
        {confidence === 'high' && <Badge tone="good">高匹配</Badge>}
      </h3>
      {message && <p className="mt-1 text-muted">{message}</p>}
      {steps.length > 0 && (
        <div className="mt-2">
          <WorkflowTrack steps={steps.map((step) => ({ ...step, state: 'pending' }))} />
        </div>
      )}
      <div className="mt-3">
        <Button busy={starting} onClick={onStart}>
          {starting ? '启动中…' : '启动工作流 →'}
        </Button>
      </div>
    </Card>
  );
}
