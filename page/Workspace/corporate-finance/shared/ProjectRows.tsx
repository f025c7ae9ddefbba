/*
 * Shows a queried list of projects as one card of rows. `QueryView` gets the query and hands over
 * the loaded array; the caller's `row` then draws an entry, by way of `GrowingList`.
 */
import type { ReactNode } from 'react';
import type { UseQueryResult } from '#page/service/queries/query.ts';
import { QueryView } from '#page/service/queries/QueryView.tsx';
import { GrowingList } from '#page/ui/data/GrowingList.tsx';
import { Card } from '#page/ui/layout/Card.tsx';

interface ProjectRowsProps<Project> {
  label: string;
  projects: UseQueryResult<Project[]>;
  row: (project: Project) => ReactNode;
  /** No row can be opened meanwhile. */
  inert?: boolean;
  /** In place of a list without projects. */
  children: ReactNode;
}

export function ProjectRows<Project>(props: ProjectRowsProps<Project>) {
  const { label, projects, row, inert, children } = props;
  // An empty array counts as loaded, so it brings up `children` and no card. `inert` sits on the
  // `ul`, which takes focus and clicks from the rows while they stay visible.
  return (
    <QueryView query={projects}>
      {(loaded) =>
        loaded.length === 0 ? (
          children
        ) : (
          <Card flush>
            <ul aria-label={label} inert={inert} className="divide-y divide-line p-1">
              <GrowingList items={loaded}>{row}</GrowingList>
            </ul>
          </Card>
        )
      }
    </QueryView>
  );
}
