import type { ErpSetupStep } from '#bridge/automation/erp-setup.ts';
import { mainPage } from '../../support/page-link.ts';

const TOTAL_STEPS = 5;

/** The steps of one guided installation. The page hears of each when it starts and when it changes. */
export class SetupSteps {
  readonly list: ErpSetupStep[] = [];

  start(number: number, action: string): ErpSetupStep {
    const step: ErpSetupStep = { step: number, totalSteps: TOTAL_STEPS, action, status: 'running' };
    this.list.push(step);
    this.change(step, {});
    return step;
  }

  succeed(step: ErpSetupStep, detail: string): void {
    this.change(step, { status: 'success', detail });
  }

  fail(step: ErpSetupStep, why: Pick<ErpSetupStep, 'detail' | 'error'>): void {
    this.change(step, { status: 'failed', ...why });
  }

  private change(step: ErpSetupStep, change: Partial<ErpSetupStep>): void {
    mainPage.send('erpSetup:step', { ...Object.assign(step, change) });
  }
}
