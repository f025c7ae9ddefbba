/*
 * Lays two fixed guides over the story: a thin bar at the top that grows from the left with
 * globalProgress, and step dots at the right that report the chosen chapter's id through
 * onNavigate.
 */
import { StepDots } from '#page/ui/actions/StepDots.tsx';

interface ChapterNavProps {
  chapters: readonly { id: string; label: string }[];
  activeId: string | undefined;
  globalProgress: number;
  onNavigate: (id: string) => void;
}

export function ChapterNav({ chapters, activeId, globalProgress, onNavigate }: ChapterNavProps) {
  return (
    <>
      <div
        className="fixed inset-x-0 top-(--strip,0px) z-20 h-0.5 origin-left bg-accent"
        style={{ scale: `${globalProgress} 1` }}
      />
      <div className="fixed top-1/2 right-4 z-20 -translate-y-1/2">
        <StepDots label="章节导航" steps={chapters} current={activeId} onGo={onNavigate} />
      </div>
    </>
  );
}
