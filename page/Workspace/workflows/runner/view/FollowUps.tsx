/*
 * Offers the ways on from a finished run: the next question of the decision chain, the layout of
 * its report, or a hand-off to another tab. FollowUps reads the outcome from the run and picks the
 * cards. DesignReport then turns the report into markdown and passes it to the design engine
 * through the navigation store, or opens the export tab for the run's stock. A workflow gets the
 * report card or its hand-off, not both.
 */
import { ArrowRight } from 'lucide-react';
import type { ReactNode } from 'react';
import { hasTab } from '#page/solutions/lookups/tabs.ts';
import type { Scenario, SolutionDefinition } from '#page/solutions/records.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { stockName, WorkspaceNavStore } from '#page/Workspace/shared/navigation/nav-store.ts';
import { nextPillar } from '../pillars.ts';
import { isDraft } from '../../runs/records.ts';
import type { RunState } from '../../runs/state.ts';
import { reportOf } from '../../runs/report.ts';
import { headingOf, reportMarkdown, researchTitle } from './cover.ts';

/** Workflows that lead on to a tab of their own, in place of the research report. */
const HAND_OFFS = [
  {
    workflowId: 'workforce_ai_roi',
    title: 'ROI 分析完成 — 生成完整研报',
    text: 'ROI 模型已建立，可端到端生成《企业 AI 降本增效应用场景研究》',
    action: '生成研报',
    tab: 'tools',
  },
  {
    workflowId: 'report_compliance',
    title: '合规审查完成，请核对结论后再发布',
    text: '各步骤都已执行，是否合规以上方的审查结论为准',
    action: '前往发布',
    tab: 'compliance-pub',
  },
] as const;

function FollowUp({ title, text, children }: { title: string; text: string; children: ReactNode }) {
  return (
    <Card>
      <div className="flex flex-wrap items-center gap-2">
        <div className="min-w-0 flex-1 basis-64">
          <h2 className="font-strong">{title}</h2>
          <p className="text-muted">{text}</p>
        </div>
        {children}
      </div>
    </Card>
  );
}

interface FollowUpsProps {
  solution: SolutionDefinition;
  run: RunState;
  onNext: (scenario: Scenario) => void;
}

/** Has the run's own report laid out. Only a research house calls it research. */
function DesignReport({ solution, run }: Omit<FollowUpsProps, 'onNext'>) {
  const { stock, choice } = run;
  // Read through getState without a subscription, so changes in the store do not render this card
  // again; only functions are taken from it.
  const { setActiveTab, setSelectedStock, navigateToDesignEngine } = WorkspaceNavStore.getState();
  const isResearch = hasTab(solution, 'torva-export');
  const subject = stock && stockName(stock);

  // The title depends on the kind of solution. For research it is the stock's name plus 投研报告, or
  // without a stock one made from report and query. Elsewhere it is the report's own heading, then
  // the workflow's name, then 报告. A missing report counts as empty text.
  function design(forPdf: boolean): void {
    const report = reportOf(run)?.text ?? '';
    const workflowName = choice.workflow?.name;
    const ofResearch = subject ? `${subject}投研报告` : researchTitle(report, run.query);
    const title = isResearch ? ofResearch : (headingOf(report) ?? workflowName ?? '报告');
    navigateToDesignEngine(reportMarkdown(report, { title, workflowName, isResearch, forPdf }));
  }
  function exportReport(): void {
    // The export tab is opened with a stock selected, so without one, or outside a research house,
    // the PDF goes through the design engine.
    if (!isResearch || !stock) {
      design(true);
      return;
    }
    // Another one may have been looked at since.
    setSelectedStock(stock);
    setActiveTab('torva-export');
  }

  const finished = subject
    ? `${subject}研报已就绪，可导出 PDF / PPTX`
    : '研究结论已生成，可前往研报导出';
  // The draft case is tested first, so its warning shows for each kind of solution.
  const [title, text] = isDraft(run.runResult)
    ? ['草稿已生成，须经人工确认', '确认之前导出的是草稿']
    : isResearch
      ? ['研究完成 — 生成研报', finished]
      : ['报告已生成', '可以排版成演示文稿或 PDF'];
  return (
    <FollowUp title={title} text={text}>
      <Button onClick={() => design(false)}>生成 PPTX</Button>
      <Button onClick={exportReport}>{isResearch ? '导出研报' : '导出 PDF'}</Button>
    </FollowUp>
  );
}

/** Where the result of a finished run can go next. */
export function FollowUps({ solution, run, onNext }: FollowUpsProps) {
  const { workflow, scenario } = run.choice;
  // A workflow succeeds by the flag in its result, a scenario by having an answer that is not
  // empty.
  const succeeded = Boolean(run.runResult?.success || run.scenarioAnswer);
  // Offered after a run that did not succeed as well, but then with a plain button.
  const next = scenario && nextPillar(solution, scenario);
  // Shown only if the run succeeded and is no draft, so a result that a person must still confirm
  // does not lead on to the other tab.
  const handOff = HAND_OFFS.find(({ workflowId }) => workflowId === workflow?.id);
  const hasReport = workflow ? !handOff : scenario.id === 'pillar_stock';
  const { setActiveTab } = WorkspaceNavStore.getState();

  return (
    <>
      {next && (
        <FollowUp title="四柱决策链 — 继续下一步" text={`${next.label}：${next.expectedOutcome}`}>
          <Button look={succeeded ? 'primary' : 'plain'} onClick={() => onNext(next)}>
            {next.label}
            <ArrowRight aria-hidden />
          </Button>
        </FollowUp>
      )}
      {succeeded && hasReport && <DesignReport solution={solution} run={run} />}
      {succeeded && handOff && !isDraft(run.runResult) && (
        <FollowUp title={handOff.title} text={handOff.text}>
          <Button onClick={() => setActiveTab(handOff.tab)}>{handOff.action}</Button>
        </FollowUp>
      )}
    </>
  );
}
