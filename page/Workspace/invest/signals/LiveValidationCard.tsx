import { webAddress } from '#page/service/requests/schema.ts';
import { TextLink } from '#page/ui/actions/TextLink.tsx';
import { displayField, formatPercentPoints, toPercentText } from '../client/display.ts';
import { Remark } from '../client/pieces.tsx';
import { asRecord, pick, recordsOf, type InvestRecord } from '../client/values.ts';
import { Finding, Findings, firstFew, Gaps, quoteText, ValidationStatus } from './findings.tsx';

function News({ news }: { news: InvestRecord }) {
  const address = webAddress(news['url']);
  const [title, source] = [displayField(news, 'title'), displayField(news, 'source')];
  if (!address)
    return (
      <p>
        {title}（{source}）
      </p>
    );
  return (
    <p>
      <TextLink href={address}>
        {title}（{source} {displayField(news, 'published_at')}）
      </TextLink>
    </p>
  );
}

function TickerCheck({ check }: { check: InvestRecord }) {
  return (
    <div>
      <p className="flex flex-wrap items-center gap-2">
        {displayField(check, 'topic')} · {displayField(check, 'metric')}
        {Boolean(check['status']) && <ValidationStatus status={check['status']} />}
      </p>
      <p className="text-muted">结论：{displayField(check, ['conclusion', 'verify'])}</p>
      <Gaps gaps={check['verification_gaps']} />
    </div>
  );
}

export function LiveValidationCard({ live }: { live: InvestRecord }) {
  const quote = asRecord(live['quote']);
  const quality = live['financial_quality'];
  const news = recordsOf(live['news_evidence']).slice(0, 3);
  const checks = recordsOf(live['ticker_specific_checks']).slice(0, 6);
  return (
    <div className="space-y-3">
      <div>
        <h4 className="font-strong">实时验证状态：{displayField(live, 'status')}</h4>
        <Remark text={displayField(live, 'summary')} />
      </div>
      <Findings>
        <Finding title="行情/估值快照">
          <p>
            {quote
              ? `${quoteText(quote)} · ${formatPercentPoints(quote['change_pct'])}`
              : '行情待补'}
          </p>
          <Remark text={displayField(live, 'valuation_snapshot.summary')} />
        </Finding>
        <Finding title="财务质量">
          <p>{displayField(quality, ['summary', 'status'])}</p>
          <Remark
            text={`OCF/利润 ${displayField(quality, 'ocf_to_profit_ratio')} · 营收增速 ${toPercentText(pick(quality, 'revenue_growth_yoy'))}`}
          />
        </Finding>
        <Finding title="验证缺口">
          {firstFew(live['verification_gaps'], 3) || '暂无明显缺口'}
        </Finding>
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
              <TickerCheck key={index} check={check} />
            ))}
          </Findings>
        </Finding>
      )}
    </div>
  );
}
