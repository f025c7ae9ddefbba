import type { DetectedPattern, SolutionPatternRule } from '#bridge/records/behavior.ts';
import { isNumber, isRecord, isText } from '../../support/values/checked.ts';
import { BUILT_IN_RULES } from './built-in-rules.ts';

const SOLUTION_PATTERNS = [...BUILT_IN_RULES];

const minutes = (value: unknown): number => (isNumber(value) && value > 0 ? Math.round(value) : 0);

function ruleOf(given: unknown): SolutionPatternRule | undefined {
  if (!isRecord(given)) return undefined;
  const { patternKeywords, solutionId, workflowId, label } = given;
  if (!Array.isArray(patternKeywords) || !isText(solutionId) || !isText(workflowId))
    return undefined;
  // A blank keyword would be found in everything.
  const keywords = patternKeywords.filter(isText).filter((word) => word.trim());
  return {
    patternKeywords: [...new Set(keywords.map((word) => word.toLowerCase()))],
    solutionId,
    workflowId,
    label: isText(label) ? label : '',
    estimatedManualMin: minutes(given['estimatedManualMin']),
    estimatedAiMin: minutes(given['estimatedAiMin']),
  };
}

/** Adds the service's rules, one for each workflow, and answers how many rules there are now. */
export function registerSolutionPatterns(rules: unknown[]): number {
  for (const rule of rules.map(ruleOf)) {
    const known = SOLUTION_PATTERNS.some(
      (one) => one.solutionId === rule?.solutionId && one.workflowId === rule.workflowId,
    );
    if (rule && !known) SOLUTION_PATTERNS.push(rule);
  }
  return SOLUTION_PATTERNS.length;
}

/** All that matters of a title for the rules. */
export function keywordsIn(title: string): string[] {
  const text = title.toLowerCase();
  const found: string[] = [];
  for (const { patternKeywords } of SOLUTION_PATTERNS) {
    for (const word of patternKeywords) if (text.includes(word)) found.push(word);
  }
  return found;
}

/** The rule with the most keywords in these names and titles. */
export function matchSolutionPattern(
  apps: string[],
  titles: Iterable<string> = [],
): SolutionPatternRule | undefined {
  const text = [...apps, ...titles].join(' ').toLowerCase();
  let best: SolutionPatternRule | undefined;
  let bestScore = 0;
  for (const rule of SOLUTION_PATTERNS) {
    const score = rule.patternKeywords.filter((word) => text.includes(word)).length;
    if (score > bestScore) [best, bestScore] = [rule, score];
  }
  return best;
}

/** What a rule proposes. Where it names no minutes, or none fits, those that were measured or guessed stand in. */
export const suggestionOf = (
  rule: SolutionPatternRule | undefined,
  avgDurationMs: number,
  aiMinutes: number,
) =>
  ({
    ...(rule && { suggestedSolution: rule.solutionId, suggestedWorkflow: rule.workflowId }),
    estimatedManualMinutes: rule?.estimatedManualMin || Math.round(avgDurationMs / 60_000),
    estimatedAiMinutes: rule?.estimatedAiMin || aiMinutes,
  }) satisfies Partial<DetectedPattern>;
