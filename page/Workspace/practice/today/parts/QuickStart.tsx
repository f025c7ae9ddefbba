/*
 * Draws a dashboard's actions as a titled grid of three columns. A dashboard may pass its own card
 * component, which receives one action as its props; otherwise TodayActionCard is used.
 */
import type { LucideIcon } from 'lucide-react';
import type { ComponentType } from 'react';
import { TileButton, TileGrid } from '#page/ui/actions/TileButton.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { TODAY_TEXTS, type TodayTexts } from '../texts.ts';

export interface TodayAction {
  icon: LucideIcon;
  title: string;
  desc: string;
  onClick: () => void;
}

/**
 * What is left in `rest`, the icon and the click handler, goes to the tile unchanged.
 */
function TodayActionCard({ title, desc, ...rest }: TodayAction) {
  return <TileButton label={title} note={desc} noteLines={2} arrow {...rest} />;
}

export function LawFirmActionCard({ title, desc, ...rest }: TodayAction) {
  return <TileButton label={title} note={desc} noteLines={2} {...rest} />;
}

interface QuickStartProps {
  actions: TodayAction[];
  card?: ComponentType<TodayAction>;
  texts?: TodayTexts;
}

export function QuickStart(props: QuickStartProps) {
  // The capital letter is needed: JSX takes a lower-case tag for an HTML element.
  const { actions, card: ActionCard = TodayActionCard, texts = TODAY_TEXTS.simplified } = props;
  return (
    <Section title={texts.quickStart}>
      <TileGrid columns={3}>
        {actions.map((action) => (
          <ActionCard key={action.title} {...action} />
        ))}
      </TileGrid>
    </Section>
  );
}
