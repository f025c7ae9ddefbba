import type { MouseEvent } from 'react';

/** Ignores the second click of a pair: after a quick answer it would act again, or on the row that has moved up. */
export const firstClick =
  (act: () => void) =>
  ({ detail }: MouseEvent): void => {
    if (detail < 2) act();
  };
