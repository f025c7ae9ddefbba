export function App() {
  return <main className="grid h-dvh place-items-center text-muted">Kiv Zidever</main>;
}
