/*
 * Draws the sample cases as a board, with a line of totals above it. The panel walks the sample's
 * columns and hands each case to CaseCard, which asks deadlineTone for the colour of its deadline.
 * Both the button for a new case and the cards lead to the chat tab.
 */
import { Briefcase, ChevronRight, Clock, Plus, TriangleAlert, User } from 'lucide-react';
import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Board, BoardCard, BoardColumn } from '#page/ui/layout/Board.tsx';
import type { Hue } from '#page/ui/look/tone.ts';
import { toTab } from '../../shared/navigation/targets.ts';
import { CASE_BOARD_SAMPLE, type CaseBoardItem } from './case-sample.ts';

export default function CaseKanbanPanel() {
  // Leaves out the column whose ID is "closed": of the sample's eight cases, six count as active.
  const active = CASE_BOARD_SAMPLE.flatMap(({ id, cases }) => (id === 'closed' ? [] : cases));
  // Counts over all columns, closed ones too. At zero the warning disappears.
  const urgent = CASE_BOARD_SAMPLE.flatMap(({ cases }) => cases.filter((one) => one.urgent));
  return (
    <div className="space-y-2">
      <div className="flex items-center gap-4">
        <span className="flex items-center gap-1.5 text-muted">
          <Briefcase aria-hidden />
          活跃案件 {active.length}
        </span>
        {urgent.length > 0 && (
          <span className="flex items-center gap-1.5 text-bad">
            <TriangleAlert aria-hidden />
            紧急 {urgent.length}
          </span>
        )}
        <div className="ml-auto">
          <Button size="small" icon={Plus} onClick={toTab('chat')}>
            新建案件
          </Button>
        </div>
      </div>
      <Board narrow>
        {CASE_BOARD_SAMPLE.map(({ id, title, icon, color, cases }) => (
          <BoardColumn key={id} title={title} icon={icon} tone={color} count={cases.length}>
            {cases.map((card) => (
              <CaseCard key={card.id} card={card} />
            ))}
          </BoardColumn>
        ))}
      </Board>
    </div>
  );
}

/**
 * Urgency outranks the days: 3 days and urgent gives "bad", 7 and not urgent "orange", 14
 * "neutral".
 */
function deadlineTone(daysLeft: number, urgent: boolean): Hue {
  if (urgent) return 'bad';
  return daysLeft <= 7 ? 'orange' : 'neutral';
}

/**
 * The deadline is compared with undefined, so a case due today still shows 0天. An empty amount
 * draws nothing, not even the currency sign.
 */
function CaseCard({ card }: { card: CaseBoardItem }) {
  const { name, caseType, lawyer, daysLeft, amount, urgent } = card;
  return (
    <BoardCard
      title={name}
      aside={<ChevronRight aria-hidden className="mt-0.5 text-faint" />}
      onOpen={toTab('chat')}
    >
      <p>{caseType}</p>
      <div className="mt-2 flex flex-wrap items-center gap-x-2 gap-y-1">
        {daysLeft !== undefined && (
          <Badge tone={deadlineTone(daysLeft, urgent)}>
            <Clock aria-hidden className="size-3" />
            {daysLeft}天
          </Badge>
        )}
        {amount && <span className="text-fg tabular-nums">¥{amount}</span>}
        <span className="ml-auto flex items-center gap-1">
          <User aria-hidden className="size-3" />
          {lawyer}
        </span>
      </div>
    </BoardCard>
  );
}
