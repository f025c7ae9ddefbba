import { accessibilityRows } from './accessibility.ts';
import { copilotRows } from './copilot.ts';
import { dispatchRows } from './dispatch.ts';
import { ecommerceCsRows } from './ecommerce-cs.ts';
import { erpSetupRows } from './erp-setup.ts';
import { fullPipelineRows } from './full-pipeline.ts';
import { rpaRows } from './rpa.ts';

export const automationRows = {
  ...copilotRows,
  ...accessibilityRows,
  ...ecommerceCsRows,
  ...erpSetupRows,
  ...rpaRows,
  ...fullPipelineRows,
  ...dispatchRows,
};
