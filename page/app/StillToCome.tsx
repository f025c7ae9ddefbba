/** Holds the place of a screen that isn't there yet. */
export function StillToCome({ name }: { name: string }) {
  return (
    <main id="main-content" className="grid h-dvh place-items-center text-muted">
      {name}尚未开放
    </main>
  );
}
