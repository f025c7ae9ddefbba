/*
 * Draws a titled card with one row per screen and navigates to a row's path when it is clicked.
 */
import type { ReactNode } from 'react';
import { useNavigate } from 'react-router';
import { OpenRow } from '#page/ui/actions/OpenRow.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';

interface ScreenLinksProps {
  title: string;
  /**
   * The path is both the target and the React key, so it must be unique within one list; the other
   * properties go to the row as they are.
   */
  screens: { path: string; icon: ReactNode; label: string; note: string }[];
}

/** A section whose lines each lead to a screen. */
export function ScreenLinks({ title, screens }: ScreenLinksProps) {
  const navigate = useNavigate();
  return (
    <Section title={title}>
      <Card flush>
        <div className="divide-y divide-line">
          {screens.map(({ path, ...row }) => (
            <OpenRow key={path} {...row} onClick={() => void navigate(path)} />
          ))}
        </div>
      </Card>
    </Section>
  );
}
