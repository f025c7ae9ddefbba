/*
 * Draws a centred panel with a tile, a heading, the solution's name and tagline, a start button
 * and a row of short promises. It holds no state: what moves or fades is computed from `progress`,
 * so the same number gives the same picture. The spans overlap, the panel coming first, then the
 * button, then the promises.
 */
import type { ReactElement } from 'react';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { SignTile } from '#page/ui/data/SignTile.tsx';
import { holdClauses } from '#page/ui/format/index.ts';
import { easeOutCubic, growing, rangeProgress, rising } from '../timeline.ts';

const promises = [
  { sign: '🔒', text: '数据本地化' },
  { sign: '📴', text: '断线可用' },
  { sign: '🛡️', text: '可溯源可靠' },
];

interface StartChapterProps extends Pick<SolutionDefinition, 'name' | 'color' | 'tagline'> {
  progress: number;
  /** A line icon. */
  sign: ReactElement;
  /** Absent when this user can't have the solution. */
  onStart: (() => void) | undefined;
}

export function StartChapter(props: StartChapterProps) {
  const { progress: p, sign, name, color, tagline, onStart } = props;
  // Also dims the button and the promises, which lie inside the panel. At progress 0.25 it is 0.5,
  // and the tile's scale is 0.5 + 0.875 × 0.5 = 0.9375.
  const there = rangeProgress(p, 0.1, 0.4);
  // The eased value moves the button ahead of its fading: at `ready` 0.5 only 2.5 of the 20 pixels
  // are left.
  const ready = rangeProgress(p, 0.3, 0.55);
  return (
    <div className="flex flex-col items-center text-center" style={{ opacity: there }}>
      <div style={{ scale: growing(0.5, there) }}>
        <SignTile colour={color} size="large">
          {sign}
        </SignTile>
      </div>
      <h2 className="mt-6 text-poster font-strong">准备好了吗？</h2>
      <p className="mt-2 text-title text-balance break-keep wrap-anywhere text-muted">
        {holdClauses(`${name} — ${tagline}`)}
      </p>
      <div className="mt-8" style={rising(ready, 20, easeOutCubic(ready))}>
        <Button look="primary" disabled={!onStart} onClick={onStart}>
          开始使用 →
        </Button>
        {!onStart && <p className="mt-2 text-caption text-muted">此方案暂未对你的账号开放</p>}
      </div>
      <ul
        className="mt-8 flex flex-wrap justify-center gap-x-6 text-muted"
        style={{ opacity: rangeProgress(p, 0.5, 0.7) }}
      >
        {promises.map(({ sign: emoji, text }) => (
          <li key={text}>
            <Emoji>{emoji}</Emoji> {text}
          </li>
        ))}
      </ul>
    </div>
  );
}
