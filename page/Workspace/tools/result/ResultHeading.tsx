/*
 * Heads a result with the tool's icon and name, the title that the view gives, and a badge that
 * tells whether this machine or the service calculated it.
 */
import type { ToolDefinition } from '#page/solutions/tool-records.ts';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import type { ResultData, ToolRunResult } from '../run/run-tool.ts';
import { useToolTexts } from '../texts.ts';

export interface ResultViewProps {
  data: ResultData;
  tool: ToolDefinition;
  /**
   * Without a source the heading has no badge.
   */
  source?: ToolRunResult['source'];
}

type Heading = Omit<ResultViewProps, 'data'> & { title: string };

export function ResultHeading({ tool, title, source }: Heading) {
  const { local, remote } = useToolTexts();
  return (
    <div className="flex flex-wrap items-center gap-2">
      <Emoji>{tool.icon}</Emoji>
      <span>{`${tool.name} · ${title}`}</span>
      {source && <Badge>{source === 'local' ? local : remote}</Badge>}
    </div>
  );
}
