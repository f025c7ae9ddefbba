/*
 * Divides the content of one entry into bodies, one for each slide it fills. `bodiesOf` chooses by
 * layout; lists and tables are measured and cut into pages first, while a chart takes one slide
 * or, when round, one for each series. Nothing is drawn until the caller passes a slide to a
 * body's `draw`. Boxes are in inches and measurements in points, with `INCH` converting between
 * them.
 */
import * as z from 'zod/mini';
import { optional, text, texts } from '../payload.ts';
import { field, type readFields } from '../shared/fields.ts';
import { padded, table, tableParts, type Table, type TableRoom } from '../shared/table.ts';
import { INCH, INSET, listPages, tablePages, type Box, type ListStyle, type Row } from './fit.ts';
import { font, withBreaks, type Slide, type Theme } from './style.ts';

/**
 * One text or a list of them; `listBodies` splits the single text at its line feeds.
 */
const items = z.union([text, texts]);
/**
 * The text "12" becomes 12, while words become NaN, which zod refuses. In `chart`, `nullable` lies
 * outside the conversion, so null stays a gap instead of turning into 0.
 */
const amount = z.pipe(z.union([z.number(), z.string()]), z.coerce.number());
const chart = z.object({
  type: optional(text),
  labels: optional(texts),
  data: z.array(z.object({ name: optional(text), values: z.array(z.nullable(amount)) })),
});

export const SLIDE = {
  title: field('标题', text),
  layout: field('版式', text),
  bullets: field('要点', items),
  content: field('内容', items),
  left_content: field('左栏', items),
  right_content: field('右栏', items),
  table: field('表格', table),
  chart: field('图表', chart),
};
type Entry = ReturnType<typeof readFields<typeof SLIDE>>;

/** What one slide shows inside its frame. */
interface Body {
  draw: (slide: Slide) => void;
  /** Tells the slides of one entry apart, where their content doesn't. */
  caption?: string;
}

const BODY: Box = { x: 0.5, y: 1, w: 9, h: 4.2 };
/**
 * The left column ends at 4.8 and the right begins at 5.2; both together end at 9.5, like `BODY`.
 */
const COLUMNS: [Box, Box] = [
  { ...BODY, w: 4.3 },
  { ...BODY, x: 5.2, w: 4.3 },
];
/**
 * The same numbers measure the pages and set the text, so they must not drift apart. An item of
 * one line takes 28 + 8 = 36 points, and eight of them fit into `BODY`.
 */
const LIST: ListStyle = { fontSize: 16, lineSpacing: 28, paraSpaceAfter: 8 };
const COLUMN_LIST: ListStyle = { fontSize: 14, lineSpacing: 24, paraSpaceAfter: 0 };
/** With more than 12 columns, a cell holds fewer than three signs in a line. */
const ROOM: TableRoom = {
  width: BODY.w * INCH,
  fontSize: 12,
  inset: INSET.across,
  mostColumns: 12,
};

/** Lists side by side; each goes on for as many slides as it needs. */
function listBodies(lists: [Entry['content'], Box][], style: ListStyle, theme: Theme): Body[] {
  const columns = lists.map(([content = '', box]) => ({
    box,
    pages: listPages(Array.isArray(content) ? content : content.split('\n'), box, style),
  }));
  const bullet = (item: string) => ({
    text: withBreaks(item),
    options: { ...font(style.fontSize, theme.text), ...style, bullet: { characterCode: '2022' } },
  });
  // The longest list decides: with three pages on the left and one on the right there are three
  // slides, and the right column stays free on the last two.
  const length = Math.max(...columns.map(({ pages }) => pages.length));
  return Array.from({ length }, (_, index) => ({
    draw(slide) {
      for (const { box, pages } of columns) {
        const page = pages[index] ?? [];
        if (page.length > 0) slide.addText(page.map(bullet), { ...box, valign: 'top' });
      }
    },
  }));
}

function tableBodies(data: Table, theme: Theme): Body[] {
  const cellsOf = ({ cells, header }: Row) =>
    cells.map((cell) => ({
      text: withBreaks(cell),
      options: {
        ...font(ROOM.fontSize, theme.text),
        ...(header && { bold: true, fill: { color: theme.surface } }),
      },
    }));
  // Divided by columns first, then by rows, so all slides of one group of columns come before
  // those of the next.
  return tableParts(data, ROOM).flatMap((part) =>
    tablePages(part, BODY, ROOM.fontSize).map((page) => ({
      // The row heights are those the pages were measured with, turned into inches: a row of one
      // line has 12 * 1.4 + 7.2 = 24 points, a third of an inch.
      draw: (slide: Slide) =>
        void slide.addTable(page.map(cellsOf), {
          ...BODY,
          h: page.reduce((sum, { height }) => sum + height, 0) / INCH,
          colW: part.widths.map((width) => width / INCH),
          rowH: page.map(({ height }) => height / INCH),
          border: { type: 'solid', pt: 0.5, color: theme.muted },
          valign: 'middle',
        }),
    })),
  );
}

function chartBodies({ type, labels = [], data }: z.infer<typeof chart>, theme: Theme): Body[] {
  // Two labels beside series of three and one values make three categories; whatever is shorter is
  // filled up.
  const length = Math.max(labels.length, ...data.map(({ values }) => values.length));
  // Labels without a series, or series without labels and values, give no slide.
  if (length === 0 || data.length === 0) return [];
  const kind = type === 'line' || type === 'pie' || type === 'doughnut' ? type : 'bar';
  // In the workbook behind the chart, the writer leaves out empty labels and the number 0.
  const series = data.map(({ name, values }, index) => ({
    name: name || `系列 ${index + 1}`,
    labels: padded(labels, length).map((label) => label || ' '),
    values: padded(
      values.map((value) => `${value ?? ''}`),
      length,
    ),
  }));
  const showing = (shown: typeof series) => (slide: Slide) =>
    void slide.addChart(kind, shown, {
      ...BODY,
      showTitle: false,
      showLegend: true,
      legendPos: 'b',
      legendFontSize: 10,
      legendColor: theme.muted,
      catAxisLabelColor: theme.muted,
      valAxisLabelColor: theme.muted,
      // Beside the zero line, labels would lie on the bars of negative values.
      catAxisLabelPos: 'low',
    });
  // A pie with two series becomes two slides, told apart by the names of the series; a single one
  // needs no caption.
  if (kind === 'bar' || kind === 'line' || series.length === 1) return [{ draw: showing(series) }];
  // A round chart shows one series only.
  return series.map((one) => ({ draw: showing([one]), caption: one.name }));
}

/** One for each slide that the entry fills; none when it has only its frame. */
export function bodiesOf(entry: Entry, theme: Theme): Body[] {
  // An empty layout counts as `content`, while an unknown one gives no body.
  switch (entry.layout || 'content') {
    case 'content':
      // `content` is used only when `bullets` is absent; an empty list of bullets still wins.
      return listBodies([[entry.bullets ?? entry.content, BODY]], LIST, theme);
    case 'two_column':
      return listBodies(
        [
          [entry.left_content, COLUMNS[0]],
          [entry.right_content, COLUMNS[1]],
        ],
        COLUMN_LIST,
        theme,
      );
    case 'table':
      return entry.table ? tableBodies(entry.table, theme) : [];
    case 'chart':
      return entry.chart ? chartBodies(entry.chart, theme) : [];
    default:
      return [];
  }
}
