/** Calls `draw` for every picture as long as the element can be seen: not when scrolled away or in a hidden window. */
export function animateWhileSeen(element: Element, draw: () => void): () => void {
  let frame = 0;
  let inView = false;
  const next = (): void => {
    draw();
    frame = requestAnimationFrame(next);
  };
  const decide = (): void => {
    cancelAnimationFrame(frame);
    if (inView && !document.hidden) frame = requestAnimationFrame(next);
  };
  const view = new IntersectionObserver((reports) => {
    inView = reports.at(-1)?.isIntersecting ?? false;
    decide();
  });
  view.observe(element);
  document.addEventListener('visibilitychange', decide);
  return () => {
    cancelAnimationFrame(frame);
    view.disconnect();
    document.removeEventListener('visibilitychange', decide);
  };
}

/** Keeps a canvas as large as its parent and as sharp as the screen; `onSize` is called at once and after every change. */
export function fillParent(
  canvas: HTMLCanvasElement,
  onSize: (width: number, height: number) => void,
): () => void {
  const parent = canvas.parentElement!;
  const fit = (): void => {
    const { clientWidth: width, clientHeight: height } = parent;
    const density = devicePixelRatio || 1;
    canvas.width = width * density;
    canvas.height = height * density;
    canvas.style.width = `${width}px`;
    canvas.style.height = `${height}px`;
    canvas.getContext('2d')?.scale(density, density);
    onSize(width, height);
  };
  const size = new ResizeObserver(fit);
  size.observe(parent);
  return () => size.disconnect();
}
