/*
 * Chooses a solution's dashboard component from its homePage and renders it with that solution.
 */
import type { ComponentType } from 'react';
import type { HomePage, SolutionDefinition } from '#page/solutions/records.ts';
import type { TabPanelProps } from '../../shared/panel-props.ts';
import { FinanceTodayDashboard } from './dashboards/FinanceTodayDashboard.tsx';
import { HkTaxTodayDashboard } from './dashboards/HkTaxTodayDashboard.tsx';
import { InvestTodayDashboard } from './dashboards/InvestTodayDashboard.tsx';
import { LaborDispatchTodayDashboard } from './dashboards/LaborDispatchTodayDashboard.tsx';
import { LawFirmTodayDashboard } from './dashboards/LawFirmTodayDashboard.tsx';

/**
 * Typed over every HomePage, so a new value there fails the type check until it has a dashboard
 * here.
 */
const DASHBOARDS: Record<HomePage, ComponentType<{ solution: SolutionDefinition }>> = {
  legal: LawFirmTodayDashboard,
  staffing: LaborDispatchTodayDashboard,
  invest: InvestTodayDashboard,
  'hong-kong': HkTaxTodayDashboard,
};

/** The home page of a solution. */
export function TodayTab({ solution }: TabPanelProps) {
  const Dashboard = solution.homePage ? DASHBOARDS[solution.homePage] : FinanceTodayDashboard;
  // The key remounts the dashboard when the solution changes, so state held inside one does not
  // carry over to the next, even when both use the same component.
  return <Dashboard key={solution.id} solution={solution} />;
}
