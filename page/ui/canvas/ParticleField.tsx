import { useEffect, useRef } from 'react';
import { cx } from '../look/cx.ts';
import { resolveCssColor } from './css-color.ts';
import { drawField } from './draw-particles.ts';
import { seedField, stepField, type Field } from './particles.ts';
import { animateWhileSeen, fillParent } from './surface.ts';

interface ParticleFieldProps {
  /** As in a style sheet: also "hsl(var(--primary))". */
  accentColor?: string;
  nodeCount?: number;
  /** How many particles are under way. */
  particleDensity?: number;
  className?: string;
}

function MovingField(props: ParticleFieldProps) {
  const { accentColor = 'hsl(210, 60%, 55%)', nodeCount = 5, particleDensity = 40 } = props;
  const canvas = useRef<HTMLCanvasElement>(null);
  const colour = useRef('');

  useEffect(() => {
    colour.current = resolveCssColor(accentColor);
  }, [accentColor]);

  useEffect(() => {
    const surface = canvas.current!;
    const pen = surface.getContext('2d');
    if (!pen) return undefined;
    let field: Field | undefined;
    const leaveParent = fillParent(surface, (width, height) => {
      field = seedField(width, height, nodeCount, particleDensity);
    });
    const stop = animateWhileSeen(surface, () => {
      if (!field) return;
      stepField(field);
      drawField(pen, field, colour.current);
    });
    return () => {
      stop();
      leaveParent();
    };
  }, [nodeCount, particleDensity]);

  return (
    <canvas
      ref={canvas}
      aria-hidden
      className={cx('pointer-events-none absolute inset-0', props.className)}
    />
  );
}

/** Experts handing work to each other, as a backdrop: it fills its parent. Who wants no motion gets none. */
export function ParticleField(props: ParticleFieldProps) {
  return matchMedia('(prefers-reduced-motion: reduce)').matches ? null : <MovingField {...props} />;
}
