import type { FocusEvent, ReactNode, RefObject } from 'react';

interface StoryChapterProps {
  id: string;
  sectionRef: RefObject<HTMLElement | null>;
  progress: number;
  visible: boolean;
  /** In heights of the window: the longer, the slower it passes. */
  scrollHeight?: number;
  children: ReactNode;
}

/** A long way to scroll, during which one stage stays in view. */
export function StoryChapter(props: StoryChapterProps) {
  const { id, sectionRef, progress, visible, scrollHeight = 3, children } = props;
  const opacity = visible ? Math.min(1, progress / 0.15, (1 - progress) / 0.15) : 0;
  /** What the keyboard reaches must also be seen, and the last pictures show everything. */
  const reveal = ({ target, currentTarget }: FocusEvent): void => {
    if (target.matches(':focus-visible')) currentTarget.scrollIntoView({ block: 'end' });
  };
  return (
    <section
      ref={sectionRef}
      data-scrolly-id={id}
      onFocus={reveal}
      style={{ minHeight: `${scrollHeight * 100}vh` }}
    >
      <div
        className="sticky top-(--strip,0px) grid h-dvh items-center-safe overflow-hidden px-16 py-14 transition-opacity duration-150 ease-out"
        style={{ opacity }}
      >
        <div className="mx-auto w-full max-w-reading">{children}</div>
      </div>
    </section>
  );
}
