/*
 * Shows the title with a health check, and below it the ways to get a text into the editor. The
 * stock template and the restore button change the text through the callbacks given by the panel,
 * while the research buttons leave for a workflow whose report comes back through the navigation
 * store.
 */
import { FileText, Undo2 } from 'lucide-react';
import { useStore } from 'zustand';
import { useMutation } from '#page/service/queries/query.ts';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Status } from '#page/ui/data/Status.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Tooltip } from '#page/ui/overlays/Tooltip.tsx';
import { checkDesignEngineHealth } from '../../shared/design-engine.ts';
import { WorkspaceNavStore } from '../../shared/navigation/nav-store.ts';
import { stockReportTemplate } from './templates.ts';

function EngineCheck() {
  // A mutation rather than a query, so that the engine is asked only when the button is pressed.
  // Each further press asks again.
  const { data, isPending, isSuccess, mutate } = useMutation({
    mutationFn: checkDesignEngineHealth,
  });
  // The check answers null when the engine can't be reached. Before the first answer data is
  // undefined and would pass as online, so this is read only after isSuccess.
  const online = data !== null;
  return (
    <Tooltip text="检查 Design Engine 状态">
      <Button size="small" busy={isPending} onClick={() => mutate()}>
        {isSuccess ? (
          <Status tone={online ? 'good' : 'bad'}>{online ? '在线' : '离线'}</Status>
        ) : (
          '检查'
        )}
      </Button>
    </Tooltip>
  );
}

/** Their reports can be designed; few solutions have them. */
const RESEARCH = [
  { workflowId: 'stock_research', label: '去研究 → 生成研报' },
  { workflowId: 'sector_research', label: '行业研究 → 生成研报' },
];

interface DesignHeaderProps {
  solution: SolutionDefinition;
  /**
   * The given text takes the place of the whole text in the editor.
   */
  onText: (markdown: string) => void;
  /** Brings back the text that another one has replaced. */
  onRestore: (() => void) | undefined;
}

/** The title, the engine's state, and the places that a text can come from. */
export function DesignHeader({ solution, onText, onRestore }: DesignHeaderProps) {
  // Selecting single fields keeps the header from rendering again when something else in the store
  // changes, such as a waiting report.
  const stock = useStore(WorkspaceNavStore, (nav) => nav.selectedStock);
  const openWorkflow = useStore(WorkspaceNavStore, (nav) => nav.navigateToWorkflow);
  // Sources that can't be used are left out, not disabled: no template without a selected stock,
  // no research button for a workflow that the solution lacks.
  return (
    <>
      <PageHeader title="Design Engine" note="Markdown → 专业文档">
        <EngineCheck />
      </PageHeader>
      <div className="flex flex-wrap items-center gap-2 text-caption">
        <span className="text-muted">内容来源：</span>
        {stock && (
          <Button size="small" icon={FileText} onClick={() => onText(stockReportTemplate(stock))}>
            {`${stock.name} 报告模板`}
          </Button>
        )}
        {RESEARCH.filter((one) => solution.workflows.some(({ id }) => id === one.workflowId)).map(
          ({ workflowId, label }) => (
            <Button key={workflowId} size="small" onClick={() => openWorkflow(workflowId)}>
              {label}
            </Button>
          ),
        )}
        {onRestore && (
          <Button size="small" icon={Undo2} onClick={onRestore}>
            恢复之前的内容
          </Button>
        )}
        <span className="text-faint">研究完成后点击「生成 PPTX」自动导入</span>
      </div>
    </>
  );
}
