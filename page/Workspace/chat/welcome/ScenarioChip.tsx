/*
 * Draws one scenario as a tile button, with a coloured note on what kind of profit it brings and
 * how much. The kind picks prefix and colour from a table; without a match the tile has no note.
 */
import type { ProfitDimension, Scenario } from '#page/solutions/records.ts';
import { TileButton } from '#page/ui/actions/TileButton.tsx';

const PROFIT_DIMENSION_STYLES: Record<ProfitDimension, { prefix: string; colour: string }> = {
  revenue: { prefix: '增收', colour: 'text-good' },
  cost_saving: { prefix: '降本', colour: 'text-info' },
  loss_avoidance: { prefix: '避损', colour: 'text-warn' },
};

interface ScenarioChipProps {
  scenario: Scenario;
  onClick: () => void;
}

/** A question to begin with, and what the answer is worth. */
export function ScenarioChip({ scenario, onClick }: ScenarioChipProps) {
  const { icon, label, profitImpact } = scenario;
  // Undefined when the scenario has no impact or its dimension isn't in the table. The note below
  // hangs on `style` alone, which is enough: a style is found only when `profitImpact` exists, so
  // its amount can be read there.
  const style = PROFIT_DIMENSION_STYLES[profitImpact?.dimension];
  return (
    <TileButton
      sign={icon}
      label={label}
      note={
        style && (
          <>
            <span className={style.colour}>{style.prefix}</span>: {profitImpact.amount}
          </>
        )
      }
      onClick={onClick}
    />
  );
}
