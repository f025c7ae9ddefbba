import { useCallback, useEffect, useState } from 'react';

/** A value that goes by itself, such as the text of a `Notice`. Showing another starts the time anew. */
export function usePassing<Value>(lifetimeMs: number) {
  const [shown, setShown] = useState<{ value: Value | undefined }>();
  useEffect(() => {
    if (!shown) return undefined;
    const timer = setTimeout(() => setShown(undefined), lifetimeMs);
    return () => clearTimeout(timer);
  }, [shown, lifetimeMs]);
  const show = useCallback((value: Value | undefined) => setShown({ value }), []);
  return [shown?.value, show] as const;
}
