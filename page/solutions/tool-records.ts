import type { AgentKind } from '#bridge/records/agents.ts';
import type { CalculatorName, InputOf } from '#bridge/calculators/index.ts';

interface ToolBasis {
  id: string;
  type: ToolType;
  name: string;
  icon: string;
  agent: AgentKind;
  /** May hold placeholders such as "{ticker}", filled from the fields. */
  apiPath: `/api/${string}`;
  description?: string;
  acceptTypes?: FileExtension[];
  category?: string;
  method?: 'GET';
  /** Placeholders: field keys, {date} and {ext}. */
  fileNameTemplate?: string;
  exportFormats?: ExportFormat[];
}

/** Asks only for what its calculator knows from a form. */
type LocalTool = {
  [Name in CalculatorName]: {
    /** Calculator on this machine that is tried before the service. */
    localScript: Name;
    fields: ToolField<InputOf<Name>>[];
  };
}[CalculatorName];

export type ToolDefinition = ToolBasis &
  (LocalTool | { localScript?: ServiceCalculator; fields?: ToolField[] });

type ToolType =
  | 'calculator'
  | 'document-ai'
  | 'doc-generator'
  | 'batch-processor'
  | 'automation'
  | 'setup-wizard'
  | 'access-control'
  | 'report'
  | 'file-export';

type FileExtension = '.pdf' | '.docx' | '.xlsx' | '.csv' | '.txt' | '.jpg' | '.png';

export interface ToolField<Key extends string = string> {
  key: Key;
  label: string;
  type: FieldType;
  required?: boolean;
  /** On every select field, and only there. */
  options?: FieldOption[];
  default?: string | number;
  placeholder?: string;
  /** The text holds several values, parted by `arraySeparator`. */
  array?: boolean;
  arraySeparator?: string;
}

export type FieldType = 'currency' | 'select' | 'number' | 'text' | 'textarea' | 'date';

interface FieldOption {
  value: string;
  label: string;
}

export interface ExportFormat {
  value: 'pdf' | 'pptx';
  label: string;
  ext: string;
}

/** Calculators that only the service has. */
export type ServiceCalculator =
  | 'calc_hr_overtime'
  | 'calc_hr_annual_leave'
  | 'calc_rd_deduction'
  | 'calc_equity_incentive_tax'
  | 'calc_hk_profits_tax'
  | 'calc_hk_stamp_duty'
  | 'calc_bmr'
  | 'calc_bmi'
  | 'calc_heart_rate_zone'
  | 'calc_export_rebate';
