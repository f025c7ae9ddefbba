import { Badge } from '../data/Badge.tsx';

/** Stands beside invented dates, cases and figures: nobody may take one for real. */
export function DemoMark({ traditional = false }: { traditional?: boolean }) {
  return <Badge>{traditional ? '演示數據' : '演示数据'}</Badge>;
}
