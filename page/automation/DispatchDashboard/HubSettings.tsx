import { Section } from '#page/ui/layout/Section.tsx';
import type { HubStatus } from '../dispatch-api.ts';

const amount = (value: number | undefined, unit = ''): string =>
  value === undefined ? '—' : `${value}${unit}`;

export function HubSettings({ hub: { config, reconnect_advice: advice } }: { hub: HubStatus }) {
  if (!config) return null;
  return (
    <Section title="Hub 配置">
      <ul className="flex flex-wrap gap-x-6 gap-y-1 text-muted tabular-nums">
        <li>Ping 间隔: {amount(config.ping_interval_s, 's')}</li>
        <li>心跳超时: {amount(config.heartbeat_timeout_s, 's')}</li>
        <li>请求超时: {amount(config.request_timeout_s, 's')}</li>
        {advice && (
          <li>
            {`重连策略: ${amount(advice.initial_delay_ms)}ms 起步, ×${amount(advice.backoff_multiplier)} 退避, 最大 ${amount(advice.max_delay_ms)}ms`}
          </li>
        )}
      </ul>
    </Section>
  );
}
