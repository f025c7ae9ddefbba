/** Waits a moment before it shows, so that a quick start doesn't flicker. */
export function StartupSplash() {
  return (
    <main
      aria-busy
      className="grid h-dvh animate-appear place-items-center [animation-delay:150ms] [animation-fill-mode:backwards]"
    >
      <div className="w-60 text-center">
        <h1 className="text-title font-strong">Kiv Zidever</h1>
        <p role="status" className="mt-1 text-muted">
          AI 专业服务 · 正在启动...
        </p>
        <div className="mt-5 h-0.5 overflow-hidden rounded-full bg-hover">
          <div className="h-full w-3/5 animate-pulse rounded-full bg-accent" />
        </div>
      </div>
    </main>
  );
}
