import { useEffect, useState } from 'react';
import { askBackEnd } from '#page/service/bridge.ts';

const NOTICEABLE_MS = 250;

/** Lets the back end look at this computer once. True while that takes long enough to be mentioned. */
export function useIndustryScan(): boolean {
  const [scanning, setScanning] = useState(false);
  useEffect(() => {
    const mention = setTimeout(() => setScanning(true), NOTICEABLE_MS);
    void askBackEnd(async ({ miner }) => miner.scan()).finally(() => {
      clearTimeout(mention);
      setScanning(false);
    });
    return () => clearTimeout(mention);
  }, []);
  return scanning;
}
