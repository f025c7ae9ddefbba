import type { ComponentType } from 'react';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import type { TabPanelProps } from '../../shared/panel-props.ts';
import { FinanceTodayDashboard } from './dashboards/FinanceTodayDashboard.tsx';
import { HkTaxTodayDashboard } from './dashboards/HkTaxTodayDashboard.tsx';
import { InvestTodayDashboard } from './dashboards/InvestTodayDashboard.tsx';
import { LaborDispatchTodayDashboard } from './dashboards/LaborDispatchTodayDashboard.tsx';
import { LawFirmTodayDashboard } from './dashboards/LawFirmTodayDashboard.tsx';

const DASHBOARDS: Record<string, ComponentType<{ solution: SolutionDefinition }>> = {
  'law-firm': LawFirmTodayDashboard,
  'labor-dispatch': LaborDispatchTodayDashboard,
  'investment-research': InvestTodayDashboard,
  'hk-finance-tax': HkTaxTodayDashboard,
};

/** The home page of a solution. */
export function TodayTab({ solution }: TabPanelProps) {
  const Dashboard = DASHBOARDS[solution.id] ?? FinanceTodayDashboard;
  return <Dashboard key={solution.id} solution={solution} />;
}
