import type { DetectedPattern } from '#bridge/records/behavior.ts';
import { platform } from '../../platform/index.ts';
import { focusMainWindow } from '../../shell/main-window.ts';
import { mainPage } from '../../support/page-link.ts';

const MIN_CONFIDENCE = 0.3;

export const setPatternRecognizerMainWindow = mainPage.set;

/** Announces the first that is worth it; the others wait in the list. */
export function notifyNewPatterns(newPatterns: DetectedPattern[]): void {
  const best = newPatterns.find((one) => one.suggestedSolution && one.confidence >= MIN_CONFIDENCE);
  if (!best) return;
  const tellPage = (): void => mainPage.send('pattern:newDiscovery', best);
  if (platform.notices.supported) {
    const saved = best.estimatedManualMinutes - best.estimatedAiMinutes;
    platform.notices.show({
      title: `发现可自动化流程：${best.label}`,
      body: `每次可节省约 ${saved} 分钟。点击查看详情。`,
      urgency: 'normal',
      onClick: () => void focusMainWindow().then(tellPage, tellPage),
    });
  }
  tellPage();
}
