/** A record as it was sent, for whoever wants to look behind the screen. */
export function RawJson({ value }: { value: unknown }) {
  return (
    <pre tabIndex={0} className="max-h-64 overflow-auto font-mono text-caption text-muted">
      {JSON.stringify(value, null, 2)}
    </pre>
  );
}
