/*
 * Renders the outcome of a coverage check: the verdict, a badge for each fiscal year, and below
 * them whatever the caller adds.
 */
import { Check, X } from 'lucide-react';
import type { ReactNode } from 'react';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import { statusWord } from '../shared/StatusKey.tsx';
import type { IpoCoverageResult } from './api.ts';

interface Props {
  result: IpoCoverageResult;
  children?: ReactNode;
}

export function CoverageResult({ result, children }: Props) {
  return (
    <div className="space-y-2">
      <Notice tone={result.all_covered ? 'good' : 'warn'}>
        {result.summary || '服务未给出结论'}
      </Notice>
      <div className="flex flex-wrap gap-1.5">
        {result.coverage.map(({ fiscal_year, covered, status }, index) => {
          // JSX takes only a capitalised variable for a component. The status is added for covered
          // years alone: a covered 2023 may read 2023年·已完成, an uncovered one just 2023年.
          const Mark = covered ? Check : X;
          return (
            <Badge key={index} tone={covered ? 'good' : 'bad'}>
              <Mark role="img" aria-label={covered ? '已覆盖' : '未覆盖'} className="size-3" />
              {`${fiscal_year}年${covered && status ? `·${statusWord(status)}` : ''}`}
            </Badge>
          );
        })}
      </div>
      {children}
    </div>
  );
}
