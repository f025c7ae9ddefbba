/*
 * Shows the consolidated statements of a project below three headline figures and offers them as
 * JSON or Excel. The statements come with the project, while the entities serve the count and the
 * downloads, whose buttons stay disabled until the entities are loaded. A stale report can still
 * be read and saved, but the page, the file names and the contents of both files then carry a
 * warning.
 */
import { Download, FileBraces, RefreshCw } from 'lucide-react';
import { useState } from 'react';
import { downloadWithToast } from '#page/files/download.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { StatRow, StatTile } from '#page/ui/data/StatTile.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import type { ConsolidationEntity, ConsolidationProject } from '../api.ts';
import { joinFacts, STALE_TEXT } from '../labels.tsx';
import { currencyOf, formatStatementAmount, STATEMENTS } from './statement-lines.ts';
import { StatementSection } from './StatementSection.tsx';
import { downloadWorkbook } from './workbook.ts';

/**
 * Has no extension, as both downloads use it. A stale report of group ABC becomes
 * ABC_合并报表_2024年度_待重新计算.
 */
const fileNameOf = (project: ConsolidationProject, isStale: boolean) =>
  `${project.group_name}_合并报表_${project.period_label}${isStale ? '_待重新计算' : ''}`;

function downloadConsolidationJson(
  project: ConsolidationProject,
  entities: ConsolidationEntity[],
  isStale: boolean,
) {
  // Spreading false adds nothing, so the warning key exists just in stale files. The file takes
  // the received objects of project and entities instead of the fields this page reads.
  const content = {
    ...(isStale && { warning: STALE_TEXT }),
    project: project.received,
    entities: entities.map(({ received }) => received),
    generated_at: new Date().toISOString(),
  };
  const file = new Blob([JSON.stringify(content, null, 2)], { type: 'application/json' });
  return downloadWithToast(file, `${fileNameOf(project, isStale)}.json`);
}

interface Props {
  project: ConsolidationProject;
  /** Those that the statements were computed from; undefined while they are not loaded. */
  entities: ConsolidationEntity[] | undefined;
  /** The project has others by now. */
  isStale: boolean;
  onBack: () => void;
}

export function ConsolidationResultView({ project, entities, isStale, onBack }: Props) {
  // One key for both sections means that at most one is open; the balance sheet starts open.
  const [open, setOpen] = useState<string | undefined>('consolidated_bs');
  return (
    <Panel width="reading">
      <PageHeader
        title={`${project.group_name} 合并报表`}
        note={joinFacts(
          project.period_label,
          project.reporting_currency,
          project.reporting_standard,
        )}
        back={{ label: '← 项目详情', onClick: onBack }}
      >
        <IconButton icon={RefreshCw} label="返回重新计算" onClick={onBack} />
        <Button
          icon={FileBraces}
          disabled={!entities}
          onClick={() => entities && void downloadConsolidationJson(project, entities, isStale)}
        >
          下载 JSON
        </Button>
        <Button
          look="primary"
          icon={Download}
          disabled={!entities}
          onClick={() =>
            entities &&
            void downloadWorkbook(project, entities, isStale, fileNameOf(project, isStale))
          }
        >
          下载 Excel
        </Button>
      </PageHeader>
      {isStale && <Notice tone="warn">{STALE_TEXT}</Notice>}
      <StatRow>
        <StatTile label="合并主体数" value={entities?.length ?? '—'} suffix="家" />
        <StatTile
          label="合并总资产"
          value={formatStatementAmount(
            project.consolidated_bs?.['total_assets'],
            currencyOf(project, 'consolidated_bs'),
          )}
        />
        <StatTile
          label="合并净利润"
          value={formatStatementAmount(
            project.consolidated_pl?.['net_profit'],
            currencyOf(project, 'consolidated_pl'),
          )}
        />
      </StatRow>
      <div className="space-y-4">
        {STATEMENTS.map(([key, title]) => {
          // A statement the project lacks gets no section, and its headline figure shows a dash.
          const statement = project[key];
          // Clicking the open section sets undefined, which matches no key and closes it; clicking
          // the other one swaps them.
          const toggle = () => setOpen(open === key ? undefined : key);
          return (
            statement && (
              <StatementSection
                key={key}
                title={title}
                statement={statement}
                currency={currencyOf(project, key)}
                open={open === key}
                onToggle={toggle}
              />
            )
          );
        })}
      </div>
    </Panel>
  );
}
