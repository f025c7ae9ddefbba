/*
 * Heads a chapter with a small line, a title and whatever is passed as children, all fading in
 * together while the chapter's progress goes from 0.05 to 0.2.
 */
import type { ReactNode } from 'react';
import { rangeProgress } from '../timeline.ts';

interface ChapterTitleProps {
  progress: number;
  over: string;
  title: string;
  children?: ReactNode;
}

export function ChapterTitle({ progress, over, title, children }: ChapterTitleProps) {
  return (
    <header style={{ opacity: rangeProgress(progress, 0.05, 0.2) }}>
      <p className="text-accent">{over}</p>
      <h2 className="mt-1 text-display font-strong break-keep wrap-anywhere">{title}</h2>
      {children}
    </header>
  );
}
