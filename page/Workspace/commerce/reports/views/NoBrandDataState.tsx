/*
 * Tells the user to add brands and settlements first.
 */
import { ChartColumn } from 'lucide-react';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';

export const NoBrandDataState = () => (
  <EmptyState icon={ChartColumn} title="暂无数据" text="请先在品牌台账中添加品牌和结算数据" />
);
