import { memo, useState, type ReactNode } from 'react';
import { cx } from '../look/cx.ts';
import { toneTint, type Tone } from '../look/tone.ts';
import { useHour } from '../states/use-hour.ts';
import { SortHead } from './SortHead.tsx';
import { useGrowingList } from './use-growing-list.ts';

export interface Column<Row> {
  head: string;
  cell: (row: Row) => ReactNode;
  /** Amounts and counts: right-aligned, so that the digits line up. */
  figure?: boolean;
  /** Text of any length takes the room that is left: cut to one line, or over several. Others never break. */
  long?: keyof typeof longs;
  /** Makes the head a sort button. */
  sortBy?: (row: Row) => number | string;
  /** Stands below the column, such as its sum. */
  foot?: ReactNode;
}

const longs = {
  cut: 'w-full max-w-0 min-w-32 truncate',
  wrap: 'w-full min-w-48 py-2 wrap-anywhere whitespace-normal',
};

interface TableProps<Row> {
  label: string;
  columns: Column<Row>[];
  rows: Row[];
  rowKey: (row: Row) => string;
  /** A press anywhere on a row, controls apart. Keyboards reach it as a button in the first cell. */
  onOpen?: (row: Row) => void;
  /** For rows whose cells say what they hold: only screen readers get the heads. */
  headHidden?: boolean;
  /** Sets off the rows that sum up those above them, as in a statement. */
  isTotal?: (row: Row) => boolean;
  /** Tints the rows that stand out, such as the best one. */
  rowTone?: (row: Row) => Tone | undefined;
}

let chinese: Intl.Collator | undefined;

function compare(a: number | string, b: number | string): number {
  if (typeof a === 'number' && typeof b === 'number') return a - b;
  chinese ??= new Intl.Collator('zh-CN', { numeric: true });
  return chinese.compare(`${a}`, `${b}`);
}

export function Table<Row>(props: TableProps<Row>) {
  const { label, columns, rows, rowKey, onOpen, headHidden, isTotal, rowTone } = props;
  const [sort, setSort] = useState<{ head: string; way: 'ascending' | 'descending' }>();
  const value = columns.find(({ head }) => head === sort?.head)?.sortBy;
  const sign = sort?.way === 'descending' ? -1 : 1;
  const sorted = value ? rows.toSorted((a, b) => sign * compare(value(a), value(b))) : rows;
  const { shown, moreRef } = useGrowingList(sorted);
  const hour = useHour();

  const sortBy = (head: string) =>
    setSort({ head, way: sort?.head === head && sign === 1 ? 'descending' : 'ascending' });

  return (
    // Positioned, so that hidden heads stay inside and don't lengthen the window.
    <div className="relative overflow-x-auto">
      {/* Collapsed borders are worked out anew for all rows whenever some are added. */}
      <table
        aria-label={label}
        className="w-full border-separate border-spacing-0 whitespace-nowrap tabular-nums"
      >
        <thead className={headHidden ? 'sr-only' : 'text-caption text-muted'}>
          <tr>
            {columns.map((column) => (
              <SortHead
                key={column.head}
                text={column.head}
                figure={column.figure === true}
                sorted={sort?.head === column.head ? sort.way : undefined}
                onSort={column.sortBy && (() => sortBy(column.head))}
              />
            ))}
          </tr>
        </thead>
        <tbody>
          {shown.map((row) => (
            <TableRow
              key={rowKey(row)}
              row={row}
              hour={hour}
              columns={columns}
              onOpen={onOpen}
              total={isTotal?.(row) === true}
              tone={rowTone?.(row)}
            />
          ))}
        </tbody>
        {columns.some(({ foot }) => foot !== undefined) && (
          <tfoot className="font-strong">
            <tr>
              {columns.map(({ head, figure, foot }) => (
                <td
                  key={head}
                  className={cx('h-9 border-t border-line px-3', figure && 'text-right')}
                >
                  {foot}
                </td>
              ))}
            </tr>
          </tfoot>
        )}
      </table>
      {moreRef && (
        <p ref={moreRef} className="sticky left-0 px-3 py-2 text-caption text-faint">
          已显示 {shown.length} 条，共 {rows.length} 条
        </p>
      )}
    </div>
  );
}

interface RowProps<Row> extends Pick<TableProps<Row>, 'columns' | 'onOpen'> {
  /** A cell may say how many days are left. */
  hour: string;
  row: Row;
  total: boolean;
  tone: Tone | undefined;
}

function PlainRow<Row>({ row, columns, onOpen, total, tone }: RowProps<Row>) {
  return (
    <tr
      className={cx(
        'relative not-last:*:border-b hover:bg-hover',
        total && 'bg-hover font-strong',
        tone && toneTint[tone],
      )}
    >
      {columns.map(({ head, figure, long, cell }, index) => {
        const content = cell(row);
        return (
          <td
            key={head}
            title={long === 'cut' && typeof content === 'string' ? content : undefined}
            className={cx('h-9 border-line px-3', figure && 'text-right', long && longs[long])}
          >
            {onOpen && index === 0 ? (
              <OpenButton cut={long === 'cut'} onClick={() => onOpen(row)}>
                {content}
              </OpenButton>
            ) : (
              content
            )}
          </td>
        );
      })}
    </tr>
  );
}

/** When the table grows or is sorted, the rows that stand are not drawn again. */
const TableRow = memo(PlainRow) as typeof PlainRow;

interface OpenButtonProps {
  cut: boolean;
  onClick: () => void;
  children: ReactNode;
}

/** Stands in the first cell and reaches over the whole row. */
const OpenButton = ({ cut, onClick, children }: OpenButtonProps) => (
  <button
    type="button"
    onClick={onClick}
    className={cx(
      'text-left outline-none after:absolute after:inset-0 focus-visible:after:outline-2 focus-visible:after:-outline-offset-2 focus-visible:after:outline-(--focus)',
      cut && 'block max-w-full truncate',
    )}
  >
    {children}
  </button>
);
