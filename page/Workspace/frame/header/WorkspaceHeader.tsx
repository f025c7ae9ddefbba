/*
 * Builds the workspace's top row: the way home, an optional client choice, the tabs, and on the
 * right the assistant switch, notifications and network state. What appears depends on the
 * solution and on the active tab. The active tab is shared through `WorkspaceNavStore`, which the
 * home button and the tab bar both read and set. Whether the assistant is open belongs to the
 * caller and is only passed through.
 */
import { Users } from 'lucide-react';
import { createElement } from 'react';
import { useStore } from 'zustand';
import { hasTab } from '#page/solutions/lookups/tabs.ts';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { CornerDot } from '#page/ui/data/CornerDot.tsx';
import { Status } from '#page/ui/data/Status.tsx';
import { iconFor } from '#page/ui/look/icons.ts';
import { OPENING_TAB, WorkspaceNavStore } from '#page/Workspace/shared/navigation/nav-store.ts';
import { useRunNews } from '#page/Workspace/workflows/runs/status.ts';
import { showList } from '#page/Workspace/workflows/runs/store.ts';
import { isTraditional } from '../../shared/traditional.ts';
import { showsAskExpert, workScreenTabs } from '../tabs/tab-lists.ts';
import { getTabMeta } from '../tabs/tab-meta.ts';
import { AccountNotificationCenter } from './AccountNotificationCenter.tsx';
import { ClientSelector } from './ClientSelector.tsx';
import { NetworkStatusIndicator } from './NetworkStatusIndicator.tsx';
import { WorkbenchTabBar } from './WorkbenchTabBar.tsx';

/** The way back to the workflows, which most solutions have no tab for. */
function HomeButton({ solution }: { solution: SolutionDefinition }) {
  const { activeTab, setActiveTab } = useStore(WorkspaceNavStore);
  // The news appears twice: as a dot on the button and, in words, in its tooltip and accessible
  // name, since a dot alone says nothing to a screen reader.
  const news = useRunNews(solution.id);
  const way = `返回${getTabMeta(OPENING_TAB, solution.id).label}`;
  const tip = news ? `${way}（${news.text}）` : way;
  /** What is open there is found again; pressed once more, it gives way to the list. */
  const goHome = () =>
    activeTab === OPENING_TAB ? showList(solution.id) : setActiveTab(OPENING_TAB);
  return (
    <div className="relative flex shrink-0 after:absolute after:inset-y-2 after:right-0 after:w-px after:bg-line">
      <Button
        look="quiet"
        title={tip}
        aria-label={`${solution.name} — ${tip}`}
        aria-current={activeTab === OPENING_TAB ? 'page' : undefined}
        onClick={goHome}
      >
        {createElement(iconFor(solution.icon), { 'aria-hidden': true, className: 'text-accent' })}
        {/* The sidebar names it too: it gives way to the tabs. */}
        <span className="@max-[76rem]:hidden">{solution.name}</span>
        {news && <CornerDot {...news} />}
      </Button>
    </div>
  );
}

/**
 * The button keeps no state of its own: `open` decides how it looks, and a press just calls
 * `onToggle`.
 */
interface AskExpertProps {
  solution: SolutionDefinition;
  open: boolean;
  onToggle: () => void;
}

function AskExpert({ solution, open, onToggle }: AskExpertProps) {
  // The visible word disappears on narrower windows, so the accessible name has to say by itself
  // what a press will do.
  const closedName = isTraditional(solution.id) ? '展開 AI 助手' : '展开 AI 助手';
  return (
    <Button
      look="quiet"
      icon={Users}
      aria-pressed={open}
      aria-label={open ? 'AI 助手（已展开，点击关闭）' : closedName}
      onClick={onToggle}
    >
      <span className="max-xl:hidden">{solution.askExpert ?? '问专家'}</span>
    </Button>
  );
}

interface WorkspaceHeaderProps {
  solution: SolutionDefinition;
  assistantOpen: boolean;
  onToggleAssistant: () => void;
}

export function WorkspaceHeader(props: WorkspaceHeaderProps) {
  const { solution, assistantOpen, onToggleAssistant } = props;
  const { activeTab, setActiveTab } = useStore(WorkspaceNavStore);
  // A single tab leaves nothing to choose, so the bar appears from two tabs on.
  const tabs = workScreenTabs(solution);
  // `key` on the tab bar mounts a fresh one for each solution, so its ref and whatever its hooks
  // hold don't carry over to another solution's tabs.
  return (
    <header className="@container flex h-12 shrink-0 items-center gap-2 border-b border-line px-2">
      <HomeButton solution={solution} />
      {solution.choosesClient && <ClientSelector />}
      {tabs.length > 1 && (
        <WorkbenchTabBar
          key={solution.id}
          activeTab={activeTab}
          enabledTabs={tabs}
          solutionId={solution.id}
          onTabChange={setActiveTab}
        />
      )}
      <div className="ml-auto flex shrink-0 items-center gap-1 pr-3">
        {hasTab(solution, 'brands') && (
          <span className="mr-2 flex" title="Copilot 在线">
            <Status tone="good" live>
              <span className="@max-[76rem]:sr-only">Copilot 在线</span>
            </Status>
          </span>
        )}
        {showsAskExpert(activeTab) && (
          <AskExpert solution={solution} open={assistantOpen} onToggle={onToggleAssistant} />
        )}
        <AccountNotificationCenter />
        <span className="ml-2">
          <NetworkStatusIndicator />
        </span>
      </div>
    </header>
  );
}
