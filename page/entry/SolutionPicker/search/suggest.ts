import { SOLUTIONS } from '#page/solutions/catalogue.ts';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { isSelectableSolution } from '#page/solutions/status.ts';
import type { IntakeRecommendation } from './intake.ts';
import { solutionKeywords } from './trades.ts';

const AT_MOST = 3;
/** Of the best one's points: what has fewer is a coincidence. */
const WORTH_NAMING = 0.4;

/** What everybody says of any trade: 我们是, 想要, 做. */
const FILLERS = /[我你您们是的了做想要在有一]/g;

/** Chinese has no blanks between words: every two neighbouring characters count as one. */
function wordsOf(text: string): Set<string> {
  const words = new Set(text.toLowerCase().match(/[a-z0-9]{2,}/g));
  for (const [run] of text.replace(FILLERS, ' ').matchAll(/\p{Script=Han}{2,}/gu)) {
    for (let at = 0; at + 2 <= run.length; at += 1) words.add(run.slice(at, at + 2));
  }
  return words;
}

/** All that a solution says about its work; its name and its trade's own words count more. */
function textOf(solution: SolutionDefinition): string {
  const { description, entrepreneurPurpose, agents, workflows } = solution;
  return [
    description,
    entrepreneurPurpose,
    ...agents.flatMap(({ role, handles }) => [role, handles]),
    ...workflows.flatMap((workflow) => [workflow.name, ...(workflow.triggerPhrases ?? [])]),
    ...(solution.scenarios ?? []).flatMap(({ label, prompt }) => [label, prompt]),
  ].join(' ');
}

const asRecommendation = (solution: SolutionDefinition): IntakeRecommendation => {
  const { id, name, tagline, color, agents, scenarios } = solution;
  const [first] = scenarios ?? [];
  return {
    id,
    name,
    tagline,
    color,
    ai_team_summary: agents.map(({ role }) => role),
    ...(first && { top_scenario: { question: first.prompt } }),
  };
};

/** The solutions that share most words with a description; a word that few of them use says more. */
export function suggestSolutions(description: string): IntakeRecommendation[] {
  const said = wordsOf(description);
  const shelf = SOLUTIONS.map((solution) => {
    const known = wordsOf(textOf(solution));
    const { id, name, tagline } = solution;
    const trade = wordsOf([name, tagline, ...(solutionKeywords[id] ?? [])].join(' '));
    return { solution, known, trade };
  });
  const weight = new Map(
    [...said].map((word) => {
      const users = shelf.filter(({ known, trade }) => known.has(word) || trade.has(word)).length;
      return [word, users ? Math.log(SOLUTIONS.length / users) : 0];
    }),
  );
  const ranked = shelf
    .filter(({ solution }) => isSelectableSolution(solution.id))
    .map(({ solution, known, trade }) => {
      let points = 0;
      for (const [word, worth] of weight) {
        points += worth * (Number(known.has(word)) + 2 * Number(trade.has(word)));
      }
      return { solution, points };
    })
    .toSorted((a, b) => b.points - a.points);
  const best = ranked[0]?.points ?? 0;
  return ranked
    .filter(({ points }) => points > 0 && points >= best * WORTH_NAMING)
    .slice(0, AT_MOST)
    .map(({ solution }) => asRecommendation(solution));
}
