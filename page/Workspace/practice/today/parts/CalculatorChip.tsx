/*
 * Draws one button with an emoji, a label and an arrow that screen readers skip; what a click does
 * is left to the caller.
 */
import { ChevronRight } from 'lucide-react';
import { Button } from '#page/ui/actions/Button.tsx';
import { Emoji } from '#page/ui/data/Emoji.tsx';

interface CalculatorChipProps {
  label: string;
  /** An emoji. */
  icon: string;
  onClick: () => void;
}

export function CalculatorChip({ label, icon, onClick }: CalculatorChipProps) {
  return (
    <Button onClick={onClick}>
      <Emoji>{icon}</Emoji>
      {label}
      <ChevronRight aria-hidden className="-mr-1 size-3.5 text-faint" />
    </Button>
  );
}
