import { useEffect, useState, type ComponentType } from 'react';

export type Lazy<Props> = ComponentType<Props> & {
  /** Fetches the code ahead of the first showing. */
  preload: () => Promise<unknown>;
};

const Nothing = (): null => null;

/**
 * A screen or panel whose code is fetched when it is first shown. React's own `lazy` would hold back what has come
 * until 300 ms after its placeholder, and never try again what could not be fetched.
 */
export function lazily<Props extends object>(
  load: () => Promise<ComponentType<Props>>,
  Waiting: ComponentType = Nothing,
): Lazy<Props> {
  let unit: ComponentType<Props> | undefined;
  let coming: Promise<unknown> | undefined;

  const preload = (): Promise<unknown> => {
    coming ??= load().then(
      (loaded) => {
        unit = loaded;
      },
      (error: unknown) => {
        coming = undefined;
        throw error;
      },
    );
    return coming;
  };

  function Lazily(props: Props) {
    const [{ Unit, error }, setState] = useState<{ Unit?: typeof unit; error?: unknown }>({
      Unit: unit,
    });
    useEffect(() => {
      if (Unit) return undefined;
      let here = true;
      preload().then(
        () => here && setState({ Unit: unit }),
        (failure: unknown) => here && setState({ error: failure }),
      );
      return () => {
        here = false;
      };
    }, [Unit]);
    if (error !== undefined) throw error;
    return Unit ? <Unit {...props} /> : <Waiting />;
  }
  return Object.assign(Lazily, { preload });
}
