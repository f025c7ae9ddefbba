/*
 * Renders one statement as a collapsible card with a table of lines and amounts. notesOf picks out
 * the long texts, which are kept from the table and printed below it, so a line shows up in one
 * place or the other. Total lines are marked for the table and lose the indent that other names
 * have.
 */
import { Table, type Column } from '#page/ui/data/Table.tsx';
import { lookUp } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { Disclosure } from '#page/ui/layout/Disclosure.tsx';
import type { Statement } from '../api.ts';
import {
  formatStatementAmount,
  isTotalLine,
  LINE_NAMES,
  lineName,
  lineTitle,
  notesOf,
} from './statement-lines.ts';

function LineName({ line }: { line: string }) {
  // A known key shows both names, total_assets as 资产总计 with a muted Total Assets; an unknown
  // other_items shows just Other Items.
  const name = lookUp(LINE_NAMES, line);
  return (
    <span className={isTotalLine(line) ? undefined : 'pl-4'}>
      {name ?? lineTitle(line)}
      {name && <span className="ml-2 text-caption font-normal text-muted">{lineTitle(line)}</span>}
    </span>
  );
}

/**
 * Rows are the [key, value] pairs of the statement. The columns are built per currency because the
 * amount cell needs it for the sign.
 */
const columnsIn = (currency: string): Column<[string, unknown]>[] => [
  { head: '项目', long: 'cut', cell: ([line]) => <LineName line={line} /> },
  {
    head: '金额',
    figure: true,
    // A rate is no amount.
    cell: ([line, amount]) =>
      line === 'exchange_rate' ? String(amount) : formatStatementAmount(amount, currency),
  },
];

interface Props {
  title: string;
  statement: Statement;
  currency: string;
  open: boolean;
  onToggle: () => void;
}

export function StatementSection({ title, statement, currency, open, onToggle }: Props) {
  const notes = notesOf(statement);
  return (
    <Card flush>
      <Disclosure
        title={<span className="font-strong">{title}</span>}
        open={open}
        onToggle={onToggle}
      >
        <Table
          label={title}
          columns={columnsIn(currency)}
          rows={Object.entries(statement).filter(([line]) => !(line in notes))}
          rowKey={([line]) => line}
          isTotal={([line]) => isTotalLine(line)}
        />
        {Object.keys(notes).length > 0 && (
          <div className="space-y-1 border-t border-line px-3 py-2 text-caption text-muted">
            {Object.entries(notes).map(([line, text]) => (
              <p key={line}>
                {lineName(line)}：{text}
              </p>
            ))}
          </div>
        )}
      </Disclosure>
    </Card>
  );
}
