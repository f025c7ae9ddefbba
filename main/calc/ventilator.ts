/*
 * Suggests ventilator settings from height, gender and diagnosis. The height gives an ideal
 * weight, the weight times a volume per kilo the tidal volume, and that times the breathing rates
 * the minute volume. ARDS brings smaller default breaths, faster rates and a higher PEEP.
 */
import type { CalcArgs } from '#bridge/calc.ts';
import type { ResultOf } from '#bridge/calculators/index.ts';
import { num, parseArgs, str } from './args.ts';
import { round, settled } from './money.ts';

const LOWEST_WEIGHT = 30;

export function handleCalcVentilator(args: CalcArgs): ResultOf<'calc_ventilator'> {
  const flags = parseArgs<'calc_ventilator'>(args);
  const height = num(flags.get('height_cm'));
  if (height <= 0) return { error: '请填写身高（厘米），须大于 0' };

  const female = str(flags.get('gender'), 'male').toLowerCase() === 'female';
  const diagnosis = str(flags.get('diagnosis'));
  const ards = diagnosis.trim().toUpperCase() === 'ARDS';
  const ideal = (female ? 45.5 : 50) + 0.91 * (height - 152.4);
  // At 120 cm the male formula gives about 20.5, so the floor of 30 applies.
  const weight = Math.max(round(settled(ideal), 1), LOWEST_WEIGHT);
  // An empty field arrives as 0 and asks for no volume of its own.
  const perKilo = num(flags.get('target_vt')) || (ards ? 6 : 7);
  const tidal = round(settled(weight * perKilo), 0);
  const rates = ards ? [20, 30] : [12, 20];
  return {
    ibw: weight,
    tidal_volume: tidal,
    respiratory_rate_range: rates,
    peep_range: ards ? [8, 15] : [5, 8],
    minute_ventilation_range: rates.map((rate) => round((tidal * rate) / 1000)),
    diagnosis,
    notes: 'ARDS：肺保护性通气 6ml/kg IBW；非 ARDS：7ml/kg 或自定义 target_vt',
  };
}
