/*
 * Puts the marketplace and the analytics next to each other: Marketplace gets the agent name,
 * Analytics all the other props.
 */
import { SideBySide } from '../layout.tsx';
import { Analytics, type AnalyticsProps } from './Analytics.tsx';
import { Marketplace } from './Marketplace.tsx';

export function MarketplaceAndAnalytics({
  agentName,
  ...analytics
}: AnalyticsProps & { agentName: string }) {
  return (
    <SideBySide>
      <Marketplace agentName={agentName} />
      <Analytics {...analytics} />
    </SideBySide>
  );
}
