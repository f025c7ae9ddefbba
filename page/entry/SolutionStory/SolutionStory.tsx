import { StillToCome } from '#page/app/StillToCome.tsx';

export function SolutionStory({ solutionId }: { solutionId: string }) {
  return <StillToCome key={solutionId} name="方案介绍" />;
}
