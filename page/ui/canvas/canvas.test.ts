import { afterEach, expect, test, vi } from 'vitest';
import { resolveCssColor } from './css-color.ts';
import { pointOnPath, seedField, stepField } from './particles.ts';
import { animateWhileSeen } from './surface.ts';

afterEach(() => vi.unstubAllGlobals());

test('particles go on from the node they reach, and leave sparks that burn out', () => {
  const field = seedField(800, 300, 6, 30);
  let before = structuredClone(field.particles);
  let sparks = 0;
  for (let picture = 0; picture < 1000; picture += 1) {
    stepField(field);
    for (const [index, { fromIdx, toIdx, t }] of field.particles.entries()) {
      const last = before[index]!;
      if (t >= last.t) continue;
      expect(fromIdx).toBe(last.toIdx);
      expect(toIdx).not.toBe(fromIdx);
    }
    before = structuredClone(field.particles);
    sparks = Math.max(sparks, field.sparks.length);
  }
  expect(sparks).toBeGreaterThan(0);
  expect(sparks).toBeLessThan(30);
});

test('a path leads from node to node with a bend to one side', () => {
  const [a, b] = [
    { x: 100, y: 0 },
    { x: 300, y: 0 },
  ];
  expect([0, 0.5, 1].map((t) => pointOnPath(a, b, t))).toEqual([a, { x: 200, y: 15 }, b]);
});

test('a colour that says no red, green and blue has a stand-in', () => {
  expect(resolveCssColor('rgb(60, 131, 246)')).toBe('60 131 246');
  expect(resolveCssColor('no colour')).toBe('100 160 220');
});

test('nothing is drawn while the window is hidden or the picture scrolled away', () => {
  let next: (() => void) | undefined;
  let report: (views: { isIntersecting: boolean }[]) => void = () => undefined;
  vi.stubGlobal('requestAnimationFrame', (frame: () => void) => {
    next = frame;
    return 1;
  });
  vi.stubGlobal('cancelAnimationFrame', () => (next = undefined));
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(tell: typeof report) {
        report = tell;
      }
      observe = vi.fn();
      disconnect = vi.fn();
    },
  );
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(false);
  const hide = (is: boolean): void => {
    hidden.mockReturnValue(is);
    document.dispatchEvent(new Event('visibilitychange'));
  };
  const draw = vi.fn();
  const drawn = (): number => {
    draw.mockClear();
    for (let i = 0; i < 3; i += 1) next?.();
    return draw.mock.calls.length;
  };

  const stop = animateWhileSeen(document.body, draw);
  expect(drawn()).toBe(0);
  report([{ isIntersecting: true }]);
  expect(drawn()).toBe(3);
  hide(true);
  expect(drawn()).toBe(0);
  hide(false);
  expect(drawn()).toBe(3);
  report([{ isIntersecting: false }]);
  expect(drawn()).toBe(0);
  report([{ isIntersecting: true }]);
  stop();
  expect(drawn()).toBe(0);
});
