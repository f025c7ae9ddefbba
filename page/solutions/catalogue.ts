import type { AgentDescriptor } from '../service/agents.ts';
import type { SolutionDefinition } from './records.ts';

// The definitions are long texts that the sign-in screen has no use for. They arrive with `index.ts`, which
// every screen that shows solutions imports; what the first screen needs to refer to stands here.

const shelf: SolutionDefinition[] = [];

/** All solutions in their fixed order. */
export const SOLUTIONS: readonly SolutionDefinition[] = shelf;

export function fillCatalogue(solutions: readonly SolutionDefinition[]): void {
  shelf.splice(0, shelf.length, ...solutions);
}

export const getSolution = (id: string): SolutionDefinition | undefined =>
  SOLUTIONS.find((solution) => solution.id === id);

export const getPrimaryAgent = (solution: SolutionDefinition): AgentDescriptor =>
  solution.agents[0];
