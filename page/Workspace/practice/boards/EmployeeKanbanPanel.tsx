/*
 * Draws sample workers as a board, one column for each stage from 待入职 to 已离职. All data stands in
 * the constant below; the panel only maps columns to BoardColumn and workers to BoardCard, and
 * shows the days and the salary where a worker has them.
 */
import { UserCheck, UserMinus, UserPlus, UserX, type LucideIcon } from 'lucide-react';
import { Board, BoardCard, BoardColumn } from '#page/ui/layout/Board.tsx';
import type { Hue } from '#page/ui/look/tone.ts';

interface EmployeeBoardItem {
  name: string;
  position: string;
  /** The client that the worker is sent to. */
  employer: string;
  /** Until the worker starts or, in the column 待退回, is sent back. */
  daysLeft?: number;
  /**
   * Carries its currency sign already; the panel adds only /月.
   */
  salary?: string;
}

/**
 * The title is more than a caption: it is the column's React key, so it must be unique, and the
 * panel compares it with 待退回 to choose its wording.
 */
interface EmployeeBoardColumn {
  title: string;
  icon: LucideIcon;
  color: Hue;
  items: EmployeeBoardItem[];
}

const EMPLOYEE_BOARD_SAMPLE: EmployeeBoardColumn[] = [
  {
    title: '待入职',
    icon: UserPlus,
    color: 'info',
    items: [
      { name: '赵某', position: '仓库管理员', employer: 'AA物流', daysLeft: 3 },
      { name: '钱某', position: '装配工', employer: 'BB制造', daysLeft: 5 },
    ],
  },
  {
    title: '在岗',
    icon: UserCheck,
    color: 'good',
    items: [
      { name: '张某', position: '叉车司机', employer: 'AA物流', salary: '¥6,500' },
      { name: '李某', position: '质检员', employer: 'BB制造', salary: '¥5,800' },
      { name: '王某', position: '客服专员', employer: 'CC科技', salary: '¥5,200' },
    ],
  },
  {
    title: '待退回',
    icon: UserMinus,
    color: 'orange',
    items: [{ name: '孙某', position: '装配工', employer: 'BB制造', daysLeft: 7 }],
  },
  {
    title: '已离职',
    icon: UserX,
    color: 'neutral',
    items: [
      { name: '周某', position: '保安', employer: 'DD物业' },
      { name: '吴某', position: '清洁工', employer: 'DD物业' },
    ],
  },
];

/**
 * Up to 3 days left is red, more is orange: 赵某 with 3 is red, 孙某 with 7 orange and, being in 待退回,
 * reads 退回 instead of 到岗. Names serve as keys, so they must not repeat within a column.
 */
export default function EmployeeKanbanPanel() {
  return (
    <Board narrow>
      {EMPLOYEE_BOARD_SAMPLE.map(({ title, icon, color, items }) => (
        <BoardColumn
          key={title}
          title={title}
          icon={icon}
          tone={color}
          count={items.length}
          empty="暂无"
        >
          {items.map(({ name, position, employer, daysLeft, salary }) => (
            <BoardCard key={name} title={name}>
              <p>
                {position} · {employer}
              </p>
              {daysLeft !== undefined && (
                <p className={`mt-1 ${daysLeft <= 3 ? 'text-bad' : 'text-orange'}`}>
                  {daysLeft} 天后{title === '待退回' ? '退回' : '到岗'}
                </p>
              )}
              {salary && <p className="mt-1 text-good tabular-nums">{salary}/月</p>}
            </BoardCard>
          ))}
        </BoardColumn>
      ))}
    </Board>
  );
}
