import { ChevronsUpDown } from 'lucide-react';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Avatar } from '#page/ui/data/Avatar.tsx';
import { Tooltip } from '#page/ui/overlays/Tooltip.tsx';
import type { SidebarPart } from './part.ts';

const dot = <span aria-hidden className="size-1.5 shrink-0 rounded-full bg-primary" />;

/** Who is signed in, and in which solution. */
export function SidebarHead({ solution, texts, compact }: SidebarPart) {
  const user = useAuthStore((state) => state.user);
  const switchSolution = useSolutionStore((state) => state.clearSolution);
  const avatar = <Avatar name={user?.name || user?.email || '?'} own />;

  if (compact) {
    return (
      <div className="flex flex-col items-center gap-2 py-2">
        <Tooltip text={user?.email || texts.notLoggedIn}>
          <span className="flex">{avatar}</span>
        </Tooltip>
        <Tooltip text={`${solution.name} · 点击切换方案`}>
          <Button
            look="quiet"
            size="small"
            aria-label={`${solution.name} · 点击切换方案`}
            onClick={switchSolution}
          >
            {dot}
          </Button>
        </Tooltip>
      </div>
    );
  }

  return (
    <div className="divide-y divide-line">
      <div className="flex h-12 items-center gap-2.5 px-3">
        {avatar}
        <div className="min-w-0">
          <p className="truncate">{user?.name || texts.notLoggedIn}</p>
          <p className="truncate text-caption leading-5 text-muted">{user?.email}</p>
        </div>
      </div>
      <div className="px-3 py-2">
        <Button
          wide
          title={solution.traditional ? '切換行業方案' : '切换行业方案'}
          onClick={switchSolution}
        >
          <span className="-mx-0.5 flex min-w-0 flex-1 items-center gap-2">
            {dot}
            <span className="flex-1 truncate text-left">{solution.name}</span>
            <ChevronsUpDown aria-hidden className="size-3.5 text-muted" />
          </span>
        </Button>
      </div>
    </div>
  );
}
