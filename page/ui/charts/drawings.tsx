import {
  Area,
  AreaChart,
  Bar,
  BarChart,
  CartesianGrid,
  Line,
  LineChart,
  Pie,
  PieChart,
  type PieLabelRenderProps,
  ResponsiveContainer,
  Tooltip,
  XAxis,
  YAxis,
} from 'recharts';
import type { BarChartProps, ChartProps, LineChartProps, RingChartProps } from './chart.ts';
import {
  axis as axisLook,
  grid,
  namedX,
  namedY,
  series as seriesLook,
  seriesColor,
  tooltip,
} from './chart-look.ts';

const plain = (value: number) => value.toLocaleString('zh-CN');

/** What bars and lines share. Rows are told apart by position, so that two may have the same label. */
function parts<Row>({
  rows,
  label,
  series,
  format = plain,
  axis = plain,
  range,
  detail = label,
  tip,
}: ChartProps<Row>) {
  const at = (say: (row: Row) => string) => (place: unknown) => {
    const row = rows[Number(place)];
    return row === undefined ? '' : say(row);
  };
  return {
    data: rows.map((row, place) => ({ place, values: series.map(({ value }) => value(row)) })),
    places: { ...axisLook, dataKey: 'place', tickFormatter: at(label) },
    values: {
      ...axisLook,
      ...(range && { domain: range, allowDataOverflow: true, tickCount: 6 }),
      ...(axis === false ? { hide: true } : { tickFormatter: axis }),
    },
    tooltip: {
      ...tooltip,
      formatter: (value: unknown) => format(Number(value)),
      labelFormatter: at(detail),
      ...(tip && {
        content: ({ label: place }: { label?: unknown }) => {
          const row = rows[Number(place)];
          return (
            row !== undefined && (
              <div className="px-2.5 py-2 tabular-nums" style={tooltip.contentStyle}>
                <p className="text-muted">{detail(row)}</p>
                {tip(row)}
              </div>
            )
          );
        },
      }),
    },
    series: series.map(({ name, color }, index) => {
      const ink = color ?? seriesColor(index);
      return { key: name, name, dataKey: `values[${index}]`, ink };
    }),
  };
}

const FIGURE = { fill: 'var(--muted)', fontSize: 12 };

export function Bars<Row>({
  across = false,
  figures = false,
  colorOf,
  ...chart
}: BarChartProps<Row>) {
  const { data, places, values, tooltip: tip, series } = parts(chart);
  const colored = data.map((row, index) => {
    const fill = colorOf?.(chart.rows[index] as Row, index);
    return fill ? { ...row, fill } : row;
  });
  return (
    <ResponsiveContainer>
      <BarChart
        data={colored}
        layout={across ? 'vertical' : 'horizontal'}
        barGap={2}
        margin={across ? { top: 8, right: figures ? 72 : 24 } : { top: figures ? 20 : 8 }}
      >
        {!figures && <CartesianGrid {...grid} horizontal={!across} vertical={across} />}
        {across ? (
          <>
            <XAxis type="number" tickCount={3} interval={0} {...values} />
            <YAxis type="category" width="auto" interval={0} {...places} />
          </>
        ) : (
          <>
            <XAxis {...places} />
            <YAxis width="auto" {...values} />
          </>
        )}
        <Tooltip {...tip} cursor={{ fill: 'var(--hover)', stroke: 'none' }} />
        {series.map(({ key, ink, ...bar }) => (
          <Bar
            key={key}
            {...bar}
            fill={ink}
            isAnimationActive={false}
            label={
              figures && { ...FIGURE, position: across ? 'right' : 'top', formatter: tip.formatter }
            }
            maxBarSize={28}
            minPointSize={(value) => (value ? 2 : 0)}
            radius={across ? [0, 3, 3, 0] : [3, 3, 0, 0]}
          />
        ))}
      </BarChart>
    </ResponsiveContainer>
  );
}

export function Lines<Row>({ filled = false, axisNames, ...chart }: LineChartProps<Row>) {
  const { data, places, values, tooltip: tip, series } = parts(chart);
  const Chart = filled ? AreaChart : LineChart;
  return (
    <ResponsiveContainer>
      <Chart data={data} margin={{ top: 8, right: 12 }}>
        <CartesianGrid {...grid} />
        <XAxis {...places} {...(axisNames && namedX(axisNames.x))} />
        <YAxis width="auto" {...values} {...(axisNames && namedY(axisNames.y))} />
        <Tooltip {...tip} />
        {series.map(({ key, ink, ...line }) => {
          const look = { ...line, ...seriesLook, type: 'monotone', stroke: ink } as const;
          return filled ? (
            <Area key={key} {...look} fill={ink} fillOpacity={0.16} />
          ) : (
            <Line key={key} {...look} dot={{ r: 3, fill: ink }} />
          );
        })}
      </Chart>
    </ResponsiveContainer>
  );
}

export function Ring({ slices, format = plain }: RingChartProps) {
  const data = slices.map(({ name, value, color }, index) => ({
    name,
    value,
    fill: color ?? seriesColor(index),
  }));
  return (
    <ResponsiveContainer>
      <PieChart>
        <Tooltip {...tooltip} formatter={(value) => format(Number(value))} />
        <Pie
          data={data}
          dataKey="value"
          innerRadius="45%"
          outerRadius="68%"
          startAngle={90}
          endAngle={-270}
          stroke="var(--surface)"
          strokeWidth={3}
          isAnimationActive={false}
          labelLine={false}
          label={<SliceName sizes={data.map(({ value }) => value)} />}
        />
      </PieChart>
    </ResponsiveContainer>
  );
}

const NAME_GAP = 20;
const NAME_HEIGHT = 16;

/** Where each name stands, seen from the centre. Those of small neighbours move down, out of each other's way. */
function namePlaces(values: number[], radius: number) {
  const whole = values.reduce((sum, value) => sum + value, 0) || 1;
  let before = 0;
  const places = values.map((value) => {
    const angle = ((before + value / 2) / whole) * 2 * Math.PI;
    before += value;
    return { right: angle <= Math.PI, y: -Math.cos(angle) * radius };
  });
  for (const side of [true, false]) {
    let above = -Infinity;
    for (const place of places
      .filter(({ right }) => right === side)
      .toSorted((a, b) => a.y - b.y)) {
      place.y = Math.max(place.y, above + NAME_HEIGHT);
      above = place.y;
    }
  }
  return places.map(({ right, y }) => ({
    right,
    x: (right ? 1 : -1) * Math.sqrt(Math.max(radius ** 2 - y ** 2, 0)),
    y,
  }));
}

function SliceName(props: Partial<PieLabelRenderProps> & { sizes: number[] }) {
  const { sizes, index = 0, cx = 0, cy = 0, outerRadius = 0, name, percent = 0 } = props;
  const place = namePlaces(sizes, outerRadius + NAME_GAP)[index];
  if (!place) return null;
  return (
    <text
      x={cx + place.x}
      y={cy + place.y}
      textAnchor={place.right ? 'start' : 'end'}
      dominantBaseline="central"
      fontSize={12}
      fill="var(--muted)"
    >
      {name} {Math.round(percent * 100)}%
    </text>
  );
}
