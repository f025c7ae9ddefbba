import { useLayoutEffect, useState, type RefObject } from 'react';

/** How many of the items in a row that wraps stand in its first line. Other items need another `key` around it. */
export function useFitting(row: RefObject<HTMLElement | null>, items: string): number {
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
  }, [row, items]);
  return count;
}
