import { useLayoutEffect, useState, type RefObject } from 'react';

/** How many of the items in a row that wraps stand in its first line. `content` says when they are measured anew. */
export function useFitting(
  row: RefObject<HTMLElement | null>,
  items: string,
  content: string,
): number {
  const [count, setCount] = useState(Infinity);
  useLayoutEffect(() => {
    const element = row.current;
    if (!element) return undefined;
    const measure = () => {
      const tops = [...element.querySelectorAll<HTMLElement>(items)].map((one) => one.offsetTop);
      setCount(tops.filter((top) => top === tops[0]).length);
    };
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(element);
    return () => observer.disconnect();
  }, [row, items, content]);
  return count;
}
