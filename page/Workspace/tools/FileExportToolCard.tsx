/*
 * Draws a tool's form with one submit button per export format, and reports the download below it.
 * The pressed button's value travels through ToolForm's onRun into runForm as the run's `by`,
 * which is how the busy mark finds its button while the others are merely disabled.
 */
import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { today } from '#page/ui/format/index.ts';
import { Notice } from '#page/ui/states/Notice.tsx';
import type { ToolDefinition, ExportFormat, ToolField } from '#page/solutions/tool-records.ts';
import { downloadToolExport } from './export/download.ts';
import { formIn, runForm, useToolForms } from './forms.ts';
import { inputOf } from './tool.ts';
import { ToolForm } from './ToolForm.tsx';

/**
 * Used when a tool lists no formats, so that the form still has a button to submit with.
 */
const PDF: ExportFormat = { value: 'pdf', label: 'PDF', ext: 'pdf' };

/** A tool whose result is a file that the service makes. */
export function FileExportToolCard({ tool }: { tool: ToolDefinition }) {
  const { entered, run, saved } = useToolForms((state) => formIn(state, tool.id));
  const { exportFormats = [PDF] } = tool;

  const start = (format: string, fields: ToolField[]): Promise<void> =>
    runForm(tool.id, format, async () => {
      // Values go out as texts, 1200 as '1200'. Today's date is spread last and so replaces an
      // entered field with the key 'date'.
      const input = Object.entries(inputOf(fields, entered));
      const values = {
        ...Object.fromEntries(input.map(([key, value]) => [key, `${value}`])),
        date: today(),
      };
      return { saved: await downloadToolExport(tool, values, format) };
    });

  return (
    <ToolForm
      tool={tool}
      mark={<Badge>文件导出</Badge>}
      onRun={(format, fields) => void start(format, fields)}
      buttonsBelow
      buttons={exportFormats.map(({ value, label }) => (
        <Button
          key={value}
          type="submit"
          value={value}
          busy={run?.by === value}
          disabled={run !== undefined}
        >
          {label}
        </Button>
      ))}
    >
      {saved && (
        <Notice tone={saved.success ? 'good' : 'bad'}>
          {saved.success ? `已下载：${saved.fileName}` : saved.error}
        </Notice>
      )}
    </ToolForm>
  );
}
