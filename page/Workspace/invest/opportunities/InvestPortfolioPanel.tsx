/*
 * Shows the user's portfolios, a form for creating one, and suggested long and short positions.
 * The portfolios load first, and their holdings decide whether the suggestion is requested at all.
 * While either query is fetching, one loading card replaces the results; afterwards errors,
 * suggestion, list and empty note are each drawn on their own condition. Creating a portfolio
 * shuts the form through onCreated.
 */
import { ChartPie, Plus } from 'lucide-react';
import { useKept } from '#page/session/kept.ts';
import { failureText } from '#page/service/errors.ts';
import { useQuery } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { GrowingList } from '#page/ui/data/GrowingList.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { DemoMark } from '#page/ui/states/DemoMark.tsx';
import { toneText, type Tone } from '#page/ui/look/tone.ts';
import { Grid } from '#page/ui/layout/Grid.tsx';
import { Rows } from '#page/ui/layout/Rows.tsx';
import { TitleLine } from '#page/ui/layout/TitleLine.tsx';
import { formatCount, inWords } from '../client/display.ts';
import {
  InvestEmptyNote,
  InvestLoadError,
  InvestLoadingCard,
  InvestPageFrame,
} from '../client/frame.tsx';
import {
  portfoliosQuery,
  suggestionQuery,
  type InvestPortfolio,
  type SuggestedPosition,
} from './api.ts';
import { PORTFOLIO_STATES, RISK_LEVELS, STRATEGIES } from './portfolio-words.ts';
import { PortfolioForm } from './PortfolioForm.tsx';

interface SuggestionColumnProps {
  title: string;
  tone: Tone;
  /**
   * May be longer than what is drawn; the column cuts it to five.
   */
  positions: SuggestedPosition[];
}

/**
 * Draws one side of the suggestion. At most the first five positions appear, so twelve show as
 * five with no hint of the rest, and an empty list gets a note. Rows are keyed by index because a
 * ticker or theme need not be unique.
 */
function SuggestionColumn({ title, tone, positions }: SuggestionColumnProps) {
  return (
    <Rows padded>
      <li className={toneText[tone]}>{title}</li>
      {positions.slice(0, 5).map(({ name, advice }, index) => (
        <li key={index}>
          <TitleLine title={name || '—'}>{advice || '—'}</TitleLine>
        </li>
      ))}
      {positions.length === 0 && <li className="text-muted">暂无建议。</li>}
    </Rows>
  );
}

/**
 * Draws one portfolio. A strategy or risk level without a word shows as a dash, while an empty
 * status is read as 'active'.
 */
function PortfolioCard({ portfolio }: { portfolio: InvestPortfolio }) {
  return (
    <Card>
      <TitleLine title={portfolio.name}>
        <Badge>{inWords(STRATEGIES, portfolio.strategy) || '—'}</Badge>
      </TitleLine>
      <div className="mt-2 grid grid-cols-2 gap-x-3 gap-y-1 text-muted tabular-nums">
        <p>风险：{inWords(RISK_LEVELS, portfolio.risk_level) || '—'}</p>
        <p>持仓：{portfolio.holdings_count}</p>
        <p>资金：{formatCount(portfolio.capital)}</p>
        <p>状态：{inWords(PORTFOLIO_STATES, portfolio.status || 'active')}</p>
      </div>
    </Card>
  );
}

/** The user's portfolios, and the service's suggestion once they hold something. */
export function InvestPortfolioPanel() {
  // Kept under a session key, so whether the form is open is remembered apart from this
  // component's own state.
  const [formOpen, setFormOpen] = useKept('portfolio/open', false);
  const portfolios = useQuery(portfoliosQuery);
  // Stands in for lists that have not arrived. The empty note below tests portfolios.data itself,
  // because an empty array here may also mean that loading failed.
  const all = portfolios.data ?? [];
  // One portfolio with holdings is enough: counts of 0 and 3 give true, 0 and 0 give false. Before
  // the portfolios arrive it is false too.
  const holdsAny = all.some((portfolio) => portfolio.holdings_count > 0);
  // The suggestion waits for holdsAny, so a user without holdings causes no request for it.
  const suggestion = useQuery({ ...suggestionQuery, enabled: holdsAny });
  // The portfolios come first, so when both queries fail theirs is the message shown. Retry goes
  // through this same list and leaves a query that succeeded alone.
  const failed = [portfolios, suggestion].filter((query) => query.error);
  const error = failed[0]?.error;

  // The load error and the results can appear together: if only the suggestion fails, the
  // portfolios are still listed and the error is marked as partial.
  return (
    <InvestPageFrame
      title="组合参考"
      subtitle="读取真实组合和持仓建议，让机会与研究结果进入组合层。"
      icon={ChartPie}
      actions={
        <Button
          look={formOpen ? 'plain' : 'primary'}
          icon={Plus}
          aria-expanded={formOpen}
          onClick={() => setFormOpen(!formOpen)}
        >
          新建组合
        </Button>
      }
    >
      <PortfolioForm open={formOpen} onCreated={() => setFormOpen(false)} />
      {portfolios.isFetching || suggestion.isFetching ? (
        <InvestLoadingCard />
      ) : (
        <>
          <InvestLoadError
            message={error && failureText(error, '投资组合加载失败')}
            partial={all.length > 0}
            onRetry={() => failed.forEach((query) => void query.refetch())}
          />
          {holdsAny && suggestion.data && (
            <Section title="AI 组合建议" mark={suggestion.data.is_demo && <DemoMark />}>
              <Grid of="halves">
                <SuggestionColumn
                  title="多头 / 继续持有"
                  tone="good"
                  positions={suggestion.data.long}
                />
                <SuggestionColumn
                  title="空头 / 降仓防御"
                  tone="bad"
                  positions={suggestion.data.short}
                />
              </Grid>
            </Section>
          )}
          {all.length > 0 && (
            <Section title="我的组合">
              <Grid of="cards">
                <GrowingList items={all} of="div">
                  {(portfolio, index) => <PortfolioCard key={index} portfolio={portfolio} />}
                </GrowingList>
              </Grid>
            </Section>
          )}
          {portfolios.data?.length === 0 && (
            <InvestEmptyNote message="暂无组合。先新建组合，再把研究结论沉淀为持仓。" />
          )}
        </>
      )}
    </InvestPageFrame>
  );
}
