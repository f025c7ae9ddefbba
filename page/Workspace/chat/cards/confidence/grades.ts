import type { CSSProperties } from 'react';
import type { Hue } from '#page/ui/look/tone.ts';

interface GradeLook {
  label: string;
  hue: Hue;
  /** Tint and border. */
  ground: string;
  /** Tells the grades apart where colours can't. */
  texture?: CSSProperties;
}

const ink = (percent: number) => `color-mix(in srgb, var(--fg) ${percent}%, transparent)`;
const dot = (at: string, radius: number, percent: number) =>
  `radial-gradient(circle at ${at}, ${ink(percent)} ${radius}px, transparent 0)`;
const line = `linear-gradient(to top right, transparent calc(50% - 0.5px), ${ink(10)} 0 calc(50% + 0.5px), transparent 0)`;

export const CONFIDENCE_GRADES = {
  very_high: { label: '确定', hue: 'good', ground: 'border-good/30 bg-good/5' },
  high: {
    label: '较确定',
    hue: 'warn',
    ground: 'border-warn/30 bg-warn/5',
    texture: { backgroundImage: dot('center', 0.5, 8), backgroundSize: '6px 6px' },
  },
  medium: {
    label: '需验证',
    hue: 'orange',
    ground: 'border-orange/35 bg-orange/5',
    texture: { backgroundImage: line, backgroundSize: '8px 8px' },
  },
  low: {
    label: '需确认',
    hue: 'bad',
    ground: 'border-dashed border-bad/50 bg-bad/5',
    texture: {
      backgroundImage: `${dot('25% 25%', 1, 12)}, ${dot('75% 75%', 0.8, 8)}`,
      backgroundSize: '12px 12px',
    },
  },
} satisfies Record<string, GradeLook>;

type ConfidenceGrade = keyof typeof CONFIDENCE_GRADES;

/** The grade of a score from 0 to 1. */
export function confidenceGrade(score: number): ConfidenceGrade {
  if (score >= 0.9) return 'very_high';
  if (score >= 0.7) return 'high';
  return score >= 0.5 ? 'medium' : 'low';
}

/** How an answer's bubble stands out. A score of 0 is a score; without one the bubble is plain. */
export const confidenceBubbleClass = (score: number | undefined): string | undefined =>
  score === undefined ? undefined : CONFIDENCE_GRADES[confidenceGrade(score)].ground;
