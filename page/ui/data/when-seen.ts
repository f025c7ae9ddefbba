/** For an element's `ref`: has `act` called when the element comes into view. */
export const whenSeen = (act: () => void) => (element: Element | null) => {
  if (!element) return undefined;
  const observer = new IntersectionObserver((entries) => {
    if (entries.some(({ isIntersecting }) => isIntersecting)) act();
  });
  observer.observe(element);
  return () => observer.disconnect();
};
