/*
 * Shows one opportunity and, when it has a ticker, offers two ways on: stock research through the
 * workspace navigation store, or the paper loop passed in by the parent. An opportunity without a
 * ticker is only read, since both actions need one.
 */
import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Remark } from '#page/ui/data/Remark.tsx';
import { TitleLine } from '#page/ui/layout/TitleLine.tsx';
import { WorkspaceNavStore } from '../../shared/navigation/nav-store.ts';
import type { useAddToPaperLoop } from '../client/paper-loop.ts';
import { marketOfTicker } from '../client/tickers.ts';
import type { Opportunity } from './api.ts';

interface OpportunityCardProps {
  opportunity: Opportunity;
  /**
   * Passed down from the panel, so all cards share one paper loop and its addingTicker.
   */
  paperLoop: ReturnType<typeof useAddToPaperLoop>;
}

export function OpportunityCard({ opportunity, paperLoop }: OpportunityCardProps) {
  const { title: name, found_ticker: ticker } = opportunity;
  // Matched by ticker, so two cards with the same ticker both show as busy.
  const adding = paperLoop.addingTicker === ticker;
  // The store is read at the moment of the click, so the card does not subscribe to it and is not
  // redrawn when navigation changes.
  const research = () =>
    WorkspaceNavStore.getState().selectStockAndResearch({
      ticker,
      name,
      market: marketOfTicker(ticker),
    });
  return (
    <Card>
      <article className="flex h-full flex-col gap-2">
        <TitleLine title={name}>
          <Badge>{opportunity.confidence || '待验证'}</Badge>
        </TitleLine>
        <Remark
          lines={3}
          text={opportunity.description || '系统识别到该主题可能存在结构性变化。'}
        />
        <p className="text-caption text-muted">
          相关标的：{ticker || opportunity.related || '待挖掘'}
        </p>
        {ticker && (
          <div className="mt-auto flex gap-2 pt-1">
            <Button size="small" onClick={research}>
              进入选股流程
            </Button>
            <Button size="small" busy={adding} onClick={() => paperLoop.add(opportunity)}>
              {adding ? '加入中...' : '加入 Paper Loop'}
            </Button>
          </div>
        )}
      </article>
    </Card>
  );
}
