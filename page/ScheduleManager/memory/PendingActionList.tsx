/*
 * Lists the actions a task has left to do, with the open ones in full and the rest crossed out in
 * a collapsible row. The count in the title covers only the open ones.
 */
import { Check, Circle } from 'lucide-react';
import { Card } from '#page/ui/layout/Card.tsx';
import { Disclosure } from '#page/ui/layout/Disclosure.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import type { PendingAction } from '../client/records.ts';

/**
 * Passes over empty strings and may itself return one; the two places that use it then put in a
 * default text.
 */
const textOf = ({ description, action, title }: PendingAction) => description || action || title;

export function PendingActionList({ actions }: { actions: PendingAction[] }) {
  // Without any action the whole section is left out, heading included.
  if (actions.length === 0) return null;
  // The day shown beside each is the first ten characters of `created_at`, which in an ISO time is
  // the date. The records carry no id, so the rows are keyed by position.
  const open = actions.filter(({ status }) => status === 'pending');
  // Every status but 'pending' lands here, so the two lists together hold each action exactly
  // once.
  const done = actions.filter(({ status }) => status !== 'pending');
  return (
    <Section title={`待办事项（${open.length} 项待处理）`}>
      <Card flush>
        <ul className="divide-y divide-line">
          {open.map((action, index) => (
            <li key={index} className="flex items-center gap-3 px-3 py-2">
              <Circle aria-hidden className="text-accent" />
              <span className="flex-1 wrap-anywhere">{textOf(action) || '待办'}</span>
              <span className="text-caption text-faint tabular-nums">
                {action.created_at.slice(0, 10)}
              </span>
            </li>
          ))}
          {done.length > 0 && (
            <li>
              <Disclosure title={`${done.length} 项已完成`}>
                {done.map((action, index) => (
                  <p key={index} className="flex items-center gap-3 py-1 text-faint">
                    <Check aria-hidden />
                    <s className="wrap-anywhere">{textOf(action) || '已完成'}</s>
                  </p>
                ))}
              </Disclosure>
            </li>
          )}
        </ul>
      </Card>
    </Section>
  );
}
