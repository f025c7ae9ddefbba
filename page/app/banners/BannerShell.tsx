import type { ReactNode } from 'react';

const tones = { primary: 'border-line', danger: 'border-bad text-bad' };

interface BannerShellProps {
  tone: keyof typeof tones;
  children: ReactNode;
}

/** One line that floats at the foot of the window, above everything else. */
export function BannerShell({ tone, children }: BannerShellProps) {
  return (
    <div
      role={tone === 'danger' ? 'alert' : 'status'}
      className={`fixed bottom-(--foot) left-1/2 z-60 flex w-max max-w-[min(680px,calc(100vw-2rem))] -translate-x-1/2 animate-appear items-center gap-3 rounded-panel border bg-raised px-4 py-2.5 shadow-float ${tones[tone]}`}
    >
      {children}
    </div>
  );
}
