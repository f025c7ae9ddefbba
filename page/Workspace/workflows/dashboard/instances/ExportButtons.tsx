/*
 * Offers an instance for download in several formats. All buttons share one mutation: a click
 * hands it the whole table entry, which fetches the file for that format and then passes it to the
 * download.
 */
import { downloadWithToast } from '#page/files/download.ts';
import { useMutation } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { iconFor } from '#page/ui/look/icons.ts';
import { exportWorkflowInstance, type ExportFormat } from '../../engine/client.ts';

/**
 * The entries are also compared by identity to find the busy button, so the table must stay
 * outside the component.
 */
const EXPORTS: { format: ExportFormat; sign: string; label: string; extension: string }[] = [
  { format: 'html', sign: '📄', label: 'HTML', extension: 'html' },
  { format: 'excel', sign: '📊', label: 'Excel', extension: 'xlsx' },
  { format: 'pdf', sign: '📕', label: 'PDF', extension: 'pdf' },
  { format: 'zip', sign: '📦', label: 'ZIP 全包', extension: 'zip' },
  { format: 'markdown', sign: '📝', label: 'MD', extension: 'md' },
];

export interface NamedInstance {
  agentName: string;
  instanceId: string;
  name: string;
}

export function ExportButtons({ agentName, instanceId, name }: NamedInstance) {
  const {
    mutate: save,
    isPending,
    variables,
  } = useMutation({
    mutationFn: async ({ format, extension }: (typeof EXPORTS)[number]) => {
      const file = await exportWorkflowInstance(agentName, instanceId, format);
      // A name delivered with the file wins. Otherwise one is built: Excel for an instance
      // "Report" becomes Report.xlsx, and with an empty name the instance id takes its place.
      await downloadWithToast(file.blob, file.name ?? `${name || instanceId}.${extension}`);
    },
  });
  return (
    <div role="group" aria-label="导出" className="flex flex-wrap gap-2">
      {EXPORTS.map((one) => (
        <Button
          key={one.format}
          size="small"
          icon={iconFor(one.sign)}
          busy={isPending && variables === one}
          onClick={() => save(one)}
        >
          {one.label}
        </Button>
      ))}
    </div>
  );
}
