/*
 * Draws the ledger's two charts: sales and commission by month as lines, and commission by
 * settlement status as a ring. Both take their figures from the ledger's shared totals, so they
 * agree with the reports. Each renders nothing when it has too little to show, and the row that
 * holds them relies on that to disappear.
 */
import { restColor, seriesColor } from '#page/ui/charts/chart-look.ts';
import { LineChart, RingChart } from '#page/ui/charts/index.tsx';
import { formatChartAxisAmount, formatYuan } from '#page/ui/format/index.ts';
import { SETTLEMENT_STATUS, SETTLEMENT_STATUSES } from '../ledger/statuses.ts';
import { useBrandLedger } from '../ledger/store.ts';
import { gmvOf, indexBy, lastMonths, revenueOf, withStatus } from '../ledger/totals.ts';

const [blue, amber, green] = [seriesColor(0), seriesColor(1), seriesColor(2)];

/**
 * Serves the two trend lines and the four statuses in one map. The ring looks colours up by
 * status, so each status needs a key here. Blue and green occur twice, but never within the same
 * chart.
 */
const BRAND_CHART_COLORS = {
  gmv: blue,
  revenue: green,
  draft: restColor,
  confirmed: blue,
  invoiced: amber,
  paid: green,
};

interface BrandTrendChartProps {
  /** Left out: all brands. */
  brandId?: string | null;
  height?: number;
}

/** Nothing while there are fewer than two months. */
export function BrandTrendChart({ brandId, height = 220 }: BrandTrendChartProps) {
  const ledger = useBrandLedger();
  const settlements = brandId ? ledger.getBrandSettlements(brandId) : ledger.settlements;
  const months = lastMonths(settlements);
  // With one month there is no line to draw between points.
  if (months.length < 2) return null;
  const ofMonth = indexBy(settlements, 'month');
  return (
    <LineChart
      title="月度趋势"
      summary={`${months[0]} 至 ${months.at(-1)} 每月的 GMV 与佣金收入`}
      height={height}
      rows={months}
      label={(month) => month.slice(5)}
      detail={(month) => month}
      series={[
        { name: 'GMV', value: (month) => gmvOf(ofMonth(month)), color: BRAND_CHART_COLORS.gmv },
        {
          name: '佣金收入',
          // Adds up all settlements of the month, which may belong to several brands when no brand
          // is given.
          value: (month) => revenueOf(ofMonth(month)),
          color: BRAND_CHART_COLORS.revenue,
        },
      ]}
      format={formatYuan}
      axis={formatChartAxisAmount}
    />
  );
}

export function CommissionAgingPie({ height = 200 }: { height?: number }) {
  const { settlements } = useBrandLedger();
  // Statuses that come to zero or less are dropped, as a ring has no slice for a credit: with ¥200
  // paid and a draft of ¥-40, only the paid slice remains.
  const slices = SETTLEMENT_STATUSES.map((status) => ({
    name: SETTLEMENT_STATUS[status].label,
    value: revenueOf(withStatus(settlements, status)),
    color: BRAND_CHART_COLORS[status],
  })).filter(({ value }) => value > 0);
  if (slices.length === 0) return null;
  return (
    <RingChart
      title="佣金账龄分布"
      summary={slices.map(({ name, value }) => `${name} ${formatYuan(value)}`).join('，')}
      height={height}
      slices={slices}
      format={formatYuan}
    />
  );
}

/** Both charts side by side where there is room; one that stands alone takes the row. */
export function BrandChartsRow({ brandId = null }: Pick<BrandTrendChartProps, 'brandId'>) {
  // When both charts render nothing the div has no children, and `empty:hidden` takes it out of
  // the layout.
  return (
    <div className="flex flex-wrap gap-4 *:min-w-0 *:grow *:basis-85 *:first:grow-12 empty:hidden">
      <BrandTrendChart brandId={brandId} height={200} />
      <CommissionAgingPie height={200} />
    </div>
  );
}
