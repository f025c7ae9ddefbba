import {
  ArrowLeftRight,
  Bot,
  ChevronsLeft,
  ChevronsRight,
  LogOut,
  type LucideIcon,
  Power,
  Settings,
} from 'lucide-react';
import { useNavigate } from 'react-router';
import { mayEnd, quitProgram } from '#page/session/quit.ts';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { cx } from '#page/ui/look/cx.ts';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import type { SidebarPart } from './part.ts';

async function toggleCopilot(name: string): Promise<void> {
  try {
    await globalThis.zideverBridge?.copilot.toggle();
  } catch {
    addToast(`${name}未能打开`, 'error');
  }
}

type Entry = [icon: LucideIcon, label: string, onClick: () => void, tip?: string];

export function SidebarFooter({ texts, compact }: SidebarPart) {
  const navigate = useNavigate();
  const switchSolution = useSolutionStore((state) => state.clearSolution);
  const toggleSidebar = useSolutionStore((state) => state.toggleSidebar);
  const signOut = async () => {
    if (!(await mayEnd('signOut'))) return;
    useAuthStore.getState().logout();
    void navigate('/auth', { replace: true });
  };

  const entries: Entry[] = [
    [Bot, texts.copilot, () => void toggleCopilot(texts.copilot), texts.copilotTitle],
    [ArrowLeftRight, texts.switchSolution, switchSolution],
    [Settings, texts.settings, () => void navigate('/settings')],
    [LogOut, texts.logout, () => void signOut()],
    [Power, texts.quit, () => void quitProgram()],
    compact
      ? [ChevronsRight, texts.expand, toggleSidebar]
      : [ChevronsLeft, texts.collapse, toggleSidebar],
  ];

  return (
    <div className={compact ? 'flex flex-col items-center py-1' : 'grid grid-cols-2 gap-x-1 p-2'}>
      {entries.map(([icon, label, onClick, tip]) =>
        compact ? (
          <IconButton key={label} icon={icon} label={label} tip={tip} onClick={onClick} />
        ) : (
          // Folding stands where unfolding stood: a second press there must not end the program.
          <span key={label} className={cx('flex', icon === Power && 'order-last')}>
            <Button look="quiet" size="small" icon={icon} onClick={onClick}>
              <span className="pl-1">{label}</span>
            </Button>
          </span>
        ),
      )}
    </div>
  );
}
