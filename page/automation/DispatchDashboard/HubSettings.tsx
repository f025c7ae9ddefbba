import { Section } from '#page/ui/layout/Section.tsx';
import type { HubStatus } from '../dispatch-api.ts';

const amount = (value: number | undefined, unit = ''): string =>
  value === undefined ? '—' : `${value}${unit}`;

const seconds = (ms: number | undefined): string =>
  amount(ms === undefined ? ms : ms / 1000, ' 秒');

export function HubSettings({ hub: { config, reconnect_advice: advice } }: { hub: HubStatus }) {
  if (!config) return null;
  return (
    <Section title="派遣中枢设置">
      <ul className="flex flex-wrap gap-x-6 gap-y-1 text-muted tabular-nums">
        <li>心跳间隔：{amount(config.ping_interval_s, ' 秒')}</li>
        <li>心跳超时：{amount(config.heartbeat_timeout_s, ' 秒')}</li>
        <li>请求超时：{amount(config.request_timeout_s, ' 秒')}</li>
        {advice && (
          <li>
            {`断线重连：先等 ${seconds(advice.initial_delay_ms)}，每次乘 ${amount(advice.backoff_multiplier)}，最长 ${seconds(advice.max_delay_ms)}`}
          </li>
        )}
      </ul>
    </Section>
  );
}
