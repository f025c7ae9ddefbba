/*
 * Brings a solution's experts on one after another as the chapter's progress grows, then shows
 * them working together over a field of particles. The chapter turns its one progress into a
 * separate arrival from 0 to 1 for each expert, and Expert derives its whole look from that
 * number. Scrolling back therefore plays the same pictures in reverse.
 */
import { lazily } from '#page/ui/states/lazily.tsx';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { cx } from '#page/ui/look/cx.ts';
import { toneText, toneTint, type Hue } from '#page/ui/look/tone.ts';
import { growing, rangeProgress } from '../timeline.ts';
import { ChapterTitle } from './ChapterTitle.tsx';

/**
 * Loaded on demand: the canvas code is fetched apart from the chapter, which draws the field only
 * once the experts begin to come together.
 */
const ParticleField = lazily(
  async () => (await import('#page/ui/canvas/ParticleField.tsx')).ParticleField,
);

/**
 * Given out by position and then repeated: the eighth expert is 'info' again.
 */
const hues: Hue[] = ['info', 'good', 'warn', 'violet', 'cyan', 'orange', 'bad'];

interface ExpertProps {
  role: string;
  handles: string;
  hue: Hue;
  /** How far the expert has arrived: 0 to 1. */
  there: number;
}

/**
 * An expert who hasn't arrived is still faintly there, at 0.15 opacity, grey and at a smaller
 * scale. The description waits for the second half: at 0.75 it has an opacity of 0.5.
 */
function Expert({ role, handles, hue, there }: ExpertProps) {
  // From here on the colour and the glow are on. The pinging ring also stops at 0.9, so experts
  // who have arrived stand still.
  const lit = there > 0.3;
  return (
    <li
      className={cx('flex w-28 flex-col transition-[filter] duration-300', !lit && 'grayscale')}
      style={{ opacity: Math.max(0.15, there), scale: growing(0.8, there) }}
    >
      <span
        aria-hidden
        className={cx(
          'relative grid size-14 place-items-center rounded-full text-figure font-strong',
          toneText[hue],
          toneTint[hue],
        )}
        style={{
          boxShadow: lit ? `0 0 ${20 * there}px hsl(var(--primary) / ${0.3 * there})` : undefined,
        }}
      >
        {Array.from(role)[0]}
        {lit && there < 0.9 && (
          <span className="absolute inset-0 animate-ping rounded-full border border-accent [animation-duration:1.5s]" />
        )}
      </span>
      <span className="mt-3">{role}</span>
      <span
        className="mt-0.5 line-clamp-3 text-caption text-muted"
        style={{ opacity: Math.max(0, there - 0.5) * 2 }}
      >
        {handles}
      </span>
    </li>
  );
}

interface ExpertsChapterProps extends Pick<
  SolutionDefinition,
  'name' | 'agents' | 'entrepreneurPurpose'
> {
  progress: number;
}

export function ExpertsChapter(props: ExpertsChapterProps) {
  const { progress: p, name, agents, entrepreneurPurpose } = props;
  // Spreads the arrivals: of 5 experts the first comes from 0.15 to 0.3 and the last from 0.55 to
  // 0.7. However many there are, the last is there before 0.8, ahead of the stage's fading out
  // from 0.85. Without experts nothing is divided by n.
  const n = agents.length;
  const together = rangeProgress(p, 0.55, 0.75);
  return (
    <>
      <ChapterTitle progress={p} over="AI 专家团队" title={`${name} — ${n} 位 AI 专家到位`}>
        <p className="mt-2 text-title text-muted">{entrepreneurPurpose}</p>
      </ChapterTitle>
      <ul className="mt-10 flex flex-wrap gap-x-4 gap-y-6">
        {agents.map(({ role, handles }, i) => (
          <Expert
            key={role}
            role={role}
            handles={handles}
            hue={hues[i % hues.length]!}
            there={rangeProgress(p, 0.15 + (0.5 * i) / n, 0.3 + (0.5 * i) / n)}
          />
        ))}
      </ul>
      <div className="mt-8" style={{ opacity: together }}>
        <p className="text-caption text-muted">AI 专家协作中</p>
        <div className="relative h-24">
          {together > 0 && (
            <ParticleField
              accentColor="hsl(var(--primary))"
              nodeCount={n}
              particleDensity={Math.min(50, 8 * n)}
            />
          )}
        </div>
      </div>
    </>
  );
}
