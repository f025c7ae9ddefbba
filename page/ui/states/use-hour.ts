import { useSyncExternalStore } from 'react';

/** A long timer would sleep along with the computer. */
const CHECK_MS = 20_000;

const readHour = (): string => {
  const now = new Date();
  return `${now.toDateString()} ${now.getHours()}`;
};

function follow(onChange: () => void): () => void {
  const timer = setInterval(onChange, CHECK_MS);
  document.addEventListener('visibilitychange', onChange);
  return () => {
    clearInterval(timer);
    document.removeEventListener('visibilitychange', onChange);
  };
}

/** Draws anew with each hour: for whatever names a day, the days left, or the time of day. */
export const useHour = (): string => useSyncExternalStore(follow, readHour);
