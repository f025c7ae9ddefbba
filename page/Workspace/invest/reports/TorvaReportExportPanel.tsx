/*
 * Takes a ticker and a market and offers a check of whether the report exists, an export card for
 * each format and a list of finished downloads. A stock chosen in `WorkspaceNavStore` fills the
 * form until the user edits it. What is typed goes through `normalizeTicker`, and the normalised
 * ticker is the one that is checked, exported and matched against the records. `useExports` holds
 * those records: the cards read their state from them, and the download list is the same records
 * filtered for successes.
 */
import { Download, FileOutput, FileText, Presentation } from 'lucide-react';
import { useStore } from 'zustand';
import { useKept, useKeptForm } from '#page/session/kept.ts';
import { useMutation } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { SignTile } from '#page/ui/data/SignTile.tsx';
import { SelectField } from '#page/ui/fields/SelectField.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { Dialog } from '#page/ui/overlays/Dialog.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import { Grid } from '#page/ui/layout/Grid.tsx';
import { Rows } from '#page/ui/layout/Rows.tsx';
import {
  stockName,
  WorkspaceNavStore,
  type SelectedStock,
} from '../../shared/navigation/nav-store.ts';
import { InvestPageFrame } from '../client/frame.tsx';
import { normalizeTicker } from '../client/tickers.ts';
import { checkTorvaReport, exportTorvaReport } from './api.ts';

/**
 * `key` is sent as the export format, stored in the record and used to find that record again, so
 * a change to it affects all three.
 */
const TORVA_EXPORT_FORMATS = [
  {
    key: 'pdf',
    label: 'PDF 研报',
    description: '含矢量图表，适合打印存档、邮件分发',
    icon: FileText,
    colour: 'var(--bad)',
  },
  {
    key: 'pptx',
    label: 'PPTX 演示文稿',
    description: '可编辑幻灯片，适合路演 / 汇报演示',
    icon: Presentation,
    colour: 'var(--orange)',
  },
];

/**
 * `as const` keeps the values as the literals 'A', 'HK' and 'US' instead of widening them to
 * string.
 */
const MARKETS = [
  { value: 'A', label: 'A 股' },
  { value: 'HK', label: '港股' },
  { value: 'US', label: '美股' },
] as const;

/**
 * `fileName` belongs to a success and `message` to an error. A loading record has neither, because
 * a new record replaces the old one whole and is not merged into it.
 */
interface TorvaExportRecord {
  ticker: string;
  format: string;
  status: 'loading' | 'success' | 'error';
  fileName?: string;
  message?: string;
}

/** One record for each ticker and format, the newest pair first. */
function useExports(market: string) {
  const [records, setRecords] = useKept<TorvaExportRecord[]>('torva/exports', []);
  // Works on the list handed to the updater and not on `records`, since an export outlasts the
  // render that started it and two of them can overlap.
  const put = (record: TorvaExportRecord) =>
    setRecords((all) => {
      const place = all.findIndex(
        ({ ticker, format }) => ticker === record.ticker && format === record.format,
      );
      // A new pair goes to the front, a known one is replaced where it stands. PDF, then PPTX,
      // then PDF again leaves PPTX first and PDF second. `with` returns a copy, so the kept array
      // is not changed in place.
      return place < 0 ? [record, ...all] : all.with(place, record);
    });
  const { mutate } = useMutation({
    mutationFn: async (pair: { ticker: string; format: string }) => {
      // Written before the request, so the card turns busy at once and the message of an earlier
      // run disappears.
      put({ ...pair, status: 'loading' });
      const result = await exportTorvaReport(pair.ticker, market, pair.format);
      // Finds and replaces the loading record above, as both carry the same pair. A refused export
      // arrives as a result with `success` false, and its error becomes the card's message.
      put(
        result.success
          ? { ...pair, status: 'success', fileName: result.fileName }
          : { ...pair, status: 'error', message: result.error },
      );
    },
  });
  return { records, startExport: mutate };
}

interface FormatCardProps {
  format: (typeof TORVA_EXPORT_FORMATS)[number];
  /**
   * Undefined as long as this ticker and format have no record; the card then shows no message,
   * just its button.
   */
  record: TorvaExportRecord | undefined;
  disabled: boolean;
  onExport: () => void;
}

function FormatCard({ format, record, disabled, onExport }: FormatCardProps) {
  // The card keeps no state of its own: the busy button and both messages follow from the record's
  // status, so typing another ticker switches the card to that ticker's record.
  const loading = record?.status === 'loading';
  return (
    <Card>
      <div className="flex h-full flex-col items-start gap-3">
        <div className="flex items-center gap-3">
          <SignTile colour={format.colour}>
            <format.icon aria-hidden />
          </SignTile>
          <div>
            <h2 className="font-strong">{format.label}</h2>
            <p className="text-caption text-muted">{format.description}</p>
          </div>
        </div>
        {record?.status === 'success' && (
          <p role="status" className="text-good">
            已下载：{record.fileName}
          </p>
        )}
        {record?.status === 'error' && (
          <p role="alert" className="text-bad">
            {record.message}
          </p>
        )}
        <div className="mt-auto">
          <Button icon={Download} busy={loading} disabled={disabled} onClick={onExport}>
            {loading ? '生成中…' : `导出 ${format.key.toUpperCase()}`}
          </Button>
        </div>
      </div>
    </Card>
  );
}

/**
 * The stock is stored beside the texts taken from it, so the panel can tell later whether the form
 * already belongs to the current choice. Without a stock the text is empty and the market is 'A'.
 */
const formFor = (stock: SelectedStock | null) => ({
  stock,
  typed: stock?.ticker ?? '',
  market: stock?.market ?? 'A',
});

/** Downloads a stock's research report; it begins with the stock last chosen elsewhere. */
export function TorvaReportExportPanel() {
  const stock = useStore(WorkspaceNavStore, (nav) => nav.selectedStock);
  const { values, setValues: setForm } = useKeptForm('torva/stock', () => formFor(stock));
  // Compared by reference. A stock chosen since the form was last stored overrides the kept texts
  // while rendering, with nothing written. The first edit stores `form` together with that stock;
  // from then on the two are equal and the edited text stands. Clearing the choice to null brings
  // back the kept values.
  const form = stock && stock !== values.stock ? formFor(stock) : values;
  const ticker = normalizeTicker(form.typed);
  // The answer is a sentence for failures as well, so there is no error branch here. The dialog is
  // open while `data` holds that sentence, and `reset` closes it by clearing the data.
  const check = useMutation({ mutationFn: checkTorvaReport });
  // Just the market is bound here; ticker and format come with each press of a card's button.
  const { records, startExport } = useExports(form.market);
  // A pair that is exported again leaves this list while it loads, and returns once the new run
  // succeeds.
  const downloads = records.filter(({ status }) => status === 'success');

  return (
    <InvestPageFrame
      title="TORVA 深度研报导出"
      subtitle="导出含矢量图表的 TORVA 五维深度研报，PDF 适合存档，PPTX 适合路演演示。"
      icon={FileOutput}
    >
      {stock ? (
        <Notice tone="info">已填入当前研究标的：{stockName(stock)}</Notice>
      ) : (
        <Notice tone="warn">
          导出前需先在「研究」标签对目标股票完成 TORVA
          评分分析，系统才能生成研报。在「机会池」或「访谈图谱」中选定的股票会自动填入。
        </Notice>
      )}
      <Section title="股票信息">
        <div className="grid grid-cols-[minmax(0,15rem)_8rem_max-content] items-end gap-3">
          <TextField
            label="股票代码"
            placeholder="如 609101 / 07901 / QLSM"
            value={form.typed}
            onChange={(text) => setForm({ ...form, typed: text.toUpperCase() })}
          />
          <SelectField
            label="市场"
            options={MARKETS}
            value={form.market}
            onChange={(market) => setForm({ ...form, market })}
          />
          <Button busy={check.isPending} disabled={!ticker} onClick={() => check.mutate(ticker)}>
            检查研报是否已生成
          </Button>
        </div>
      </Section>
      <Grid of="cards">
        {TORVA_EXPORT_FORMATS.map((format) => (
          <FormatCard
            key={format.key}
            format={format}
            record={records.find((one) => one.ticker === ticker && one.format === format.key)}
            disabled={!ticker}
            onExport={() => startExport({ ticker, format: format.key })}
          />
        ))}
      </Grid>
      {downloads.length > 0 && (
        <Section title="本次会话下载记录">
          <Rows padded>
            {downloads.map((record) => (
              <li key={`${record.ticker} ${record.format}`} className="flex items-center gap-3">
                <span className="font-strong">{record.ticker}</span>
                <Badge>{record.format.toUpperCase()}</Badge>
                <span className="text-muted">{record.fileName}</span>
              </li>
            ))}
          </Rows>
        </Section>
      )}
      {check.data && (
        <Dialog
          title="检查研报"
          text={check.data}
          width="narrow"
          onClose={check.reset}
          actions={
            <Button look="primary" onClick={check.reset}>
              知道了
            </Button>
          }
        />
      )}
    </InvestPageFrame>
  );
}
