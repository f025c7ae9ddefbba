/*
 * Renders the live validation of a candidate: its status and summary, findings on quote, financial
 * quality and gaps, then news and checks specific to the ticker. The lists are cut to a few
 * entries first, and the news and checks blocks vanish when theirs is empty. All data comes in
 * through the prop; the card keeps no state.
 */
import { TextLink } from '#page/ui/actions/TextLink.tsx';
import { Remark } from '#page/ui/data/Remark.tsx';
import { formatPercentPoints, toPercentText } from '../client/display.ts';
import { Finding, Findings, firstFew, Gaps, quoteText, ValidationStatus } from './findings.tsx';
import type { LiveValidation, TickerCheck } from './records.ts';

/**
 * The address has already gone through webAddress in the record, so an item with
 * 'javascript:alert(1)' arrives here without one and stays plain text. The date is shown only in
 * the linked form.
 */
function News({ news }: { news: LiveValidation['news_evidence'][number] }) {
  const [title, source] = [news.title || '—', news.source || '—'];
  if (!news.url)
    return (
      <p>
        {title}（{source}）
      </p>
    );
  return (
    <p>
      <TextLink href={news.url}>
        {title}（{source} {news.published_at || '—'}）
      </TextLink>
    </p>
  );
}

/**
 * An empty status leaves the badge out here, where ValidationStatus alone would show '—' in the
 * warning tone.
 */
function SpecificCheck({ check }: { check: TickerCheck }) {
  return (
    <div>
      <p className="flex flex-wrap items-center gap-2">
        {check.topic || '—'} · {check.metric || '—'}
        {check.status && <ValidationStatus status={check.status} />}
      </p>
      <p className="text-muted">结论：{check.conclusion || '—'}</p>
      <Gaps gaps={check.verification_gaps} />
    </div>
  );
}

export function LiveValidationCard({ live }: { live: LiveValidation }) {
  // The quote is optional in this record. It has to be checked before quoteText, which
  // destructures its argument and would throw without one.
  const { quote, financial_quality: quality } = live;
  const news = live.news_evidence.slice(0, 3);
  // Cut before the length test below, so heading and rows depend on the same list.
  const checks = live.ticker_specific_checks.slice(0, 6);
  return (
    <div className="space-y-3">
      <div>
        <h4 className="font-strong">实时验证状态：{live.status || '—'}</h4>
        <Remark text={live.summary || '—'} />
      </div>
      <Findings>
        <Finding title="行情/估值快照">
          <p>
            {quote ? `${quoteText(quote)} · ${formatPercentPoints(quote.change_pct)}` : '行情待补'}
          </p>
          <Remark text={live.valuation_snapshot.summary || '—'} />
        </Finding>
        <Finding title="财务质量">
          <p>{quality.summary || '—'}</p>
          <Remark
            text={`OCF/利润 ${quality.ocf_to_profit_ratio || '—'} · 营收增速 ${toPercentText(quality.revenue_growth_yoy)}`}
          />
        </Finding>
        <Finding title="验证缺口">{firstFew(live.verification_gaps, 3) || '暂无明显缺口'}</Finding>
      </Findings>
      {news.length > 0 && (
        <Finding title="新闻/研报证据">
          {news.map((one, index) => (
            <News key={index} news={one} />
          ))}
        </Finding>
      )}
      {checks.length > 0 && (
        <Finding title="重点标的专项核验">
          <Findings>
            {checks.map((check, index) => (
              <SpecificCheck key={index} check={check} />
            ))}
          </Findings>
        </Finding>
      )}
    </div>
  );
}
