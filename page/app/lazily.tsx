import { lazy, type ComponentType } from 'react';

/** Screens whose code could not be fetched; the next try after `forgetFailures` fetches it anew. */
const failures = new Set<() => void>();

export function forgetFailures(): void {
  for (const forget of failures) forget();
  failures.clear();
}

/** A screen whose code is fetched when it is first shown. */
export function lazily<Props extends object>(
  load: () => Promise<ComponentType<Props>>,
): ComponentType<Props> {
  const fresh = () =>
    lazy(async () => {
      try {
        return { default: await load() };
      } catch (error) {
        failures.add(() => {
          unit = fresh();
        });
        throw error;
      }
    });
  let unit = fresh();
  return function Lazily(props: Props) {
    const Unit = unit;
    return <Unit {...props} />;
  };
}
