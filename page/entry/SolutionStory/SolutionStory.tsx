/*
 * Puts a solution's story together from five chapters that play as the user scrolls.
 * useScrollChapters watches the sections registered with it and hands back each chapter's progress
 * and visibility; StoryChapter fades the stage with them, and the chapter inside times its own
 * pictures by the same progress. The navigation uses the hook's overall progress and scrolls
 * through it. An id that getSolution doesn't know gets an empty state with a way back instead.
 */
import { SearchX } from 'lucide-react';
import { useLocation, useNavigate } from 'react-router';
import {
  getSolution,
  isSelectableSolution,
  type SolutionDefinition,
} from '#page/solutions/index.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { NamedIcon } from '#page/ui/look/icons.ts';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { useChooseSolution } from '../use-choose-solution.ts';
import { ChapterNav } from './ChapterNav.tsx';
import { ExpertsChapter } from './chapters/ExpertsChapter.tsx';
import { PainChapter } from './chapters/PainChapter.tsx';
import { RoiChapter } from './chapters/RoiChapter.tsx';
import { StartChapter } from './chapters/StartChapter.tsx';
import { WorkflowChapter } from './chapters/WorkflowChapter.tsx';
import { StoryChapter } from './StoryChapter.tsx';
import { useScrollChapters } from './use-scroll-chapters.ts';

/**
 * Every chapter is handed the whole solution and picks what it needs, so that one loop can draw
 * them all.
 */
type ChapterProps = SolutionDefinition & { progress: number };

/**
 * A component of its own because the choosing hook can't be called inside the chapter table.
 * onStart stays undefined for a solution that can't be selected, so a press there doesn't lead to
 * the work screen.
 */
function Start(solution: ChapterProps) {
  const choose = useChooseSolution();
  return (
    <StartChapter
      {...solution}
      sign={<NamedIcon name={solution.icon} />}
      onStart={isSelectableSolution(solution.id) ? () => choose(solution.id) : undefined}
    />
  );
}

/**
 * The order here is the order on the page and in the dots. Heights are in windows, so the whole
 * story is 4 + 3 + 4 + 4 + 2 = 17 windows long.
 */
const storyChapters = [
  { id: 'pain', label: '痛点', height: 4, Chapter: PainChapter },
  { id: 'experts', label: '专家', height: 3, Chapter: ExpertsChapter },
  { id: 'workflow', label: '场景', height: 4, Chapter: WorkflowChapter },
  { id: 'roi', label: '价值', height: 4, Chapter: RoiChapter },
  { id: 'cta', label: '开始', height: 2, Chapter: Start },
];
/**
 * Made once, outside the component, so the hook gets the same array at every drawing.
 */
const chapterIds = storyChapters.map(({ id }) => id);

function Story({ solution, onBack }: { solution: SolutionDefinition; onBack: () => void }) {
  const { chapter, registerChapter, ...story } = useScrollChapters(chapterIds);
  return (
    <>
      <div className="fixed top-[calc(var(--strip,0px)+1rem)] left-4 z-20">
        <Button look="quiet" onClick={onBack}>
          ← 返回
        </Button>
      </div>
      <ChapterNav
        chapters={storyChapters}
        activeId={story.activeChapterId}
        globalProgress={story.globalProgress}
        onNavigate={story.scrollTo}
      />
      <main id="main-content">
        {storyChapters.map(({ id, height, Chapter }) => {
          const { progress, visible } = chapter(id);
          return (
            <StoryChapter
              key={id}
              id={id}
              sectionRef={registerChapter(id)}
              progress={progress}
              visible={visible}
              scrollHeight={height}
            >
              <Chapter {...solution} progress={progress} />
            </StoryChapter>
          );
        })}
      </main>
    </>
  );
}

/** What a solution does for its users, told as they scroll. */
export function SolutionStory({ solutionId }: { solutionId: string }) {
  const solution = getSolution(solutionId);
  // The picker's visit, put into the location when the story was opened. Handing it back restores
  // the typed text and the suggestions; without it the picker starts afresh.
  const { state } = useLocation();
  const navigate = useNavigate();
  /** The picker goes on where the user left it. */
  const goBack = (): void => void navigate('/pick', { replace: true, state });
  if (solution) return <Story solution={solution} onBack={goBack} />;
  return (
    <main id="main-content" className="grid h-dvh place-items-center">
      <EmptyState icon={SearchX} title="方案未找到">
        <Button onClick={goBack}>返回方案选择</Button>
      </EmptyState>
    </main>
  );
}
