/*
 * Runs the benchmarks named on the command line, or all of them, and prints their figures. They
 * share one screen but run one after the other, so none slows down another. Most are wrapped by
 * inProgram, which gives them a running program; start and storage get the options and start
 * programs themselves, as often as they need.
 */
import { startService, type RunningService } from '#local-service/server.ts';
import { discard, startProgram, startScreen, type Program } from '../window.ts';
import { bridge } from './benchmarks/bridge.ts';
import { chat } from './benchmarks/chat.ts';
import { discovery } from './benchmarks/discovery.ts';
import { documents } from './benchmarks/documents.ts';
import { graph } from './benchmarks/graph.ts';
import { ledger } from './benchmarks/ledger.ts';
import { longLists } from './benchmarks/lists.ts';
import { firstScreen } from './benchmarks/page.ts';
import { panels } from './benchmarks/panels.ts';
import { portal } from './benchmarks/portal.ts';
import { readers } from './benchmarks/readers.ts';
import { rest } from './benchmarks/rest.ts';
import { start } from './benchmarks/start.ts';
import { storage } from './benchmarks/storage.ts';
import { workflows } from './benchmarks/workflows.ts';
import { print, type Figure } from './report.ts';

/**
 * What a benchmark gets is a screen and a service; whatever else it starts is its own to end.
 */
type Benchmark = (options: { display: string; service: RunningService }) => Promise<Figure[]>;

/** For those that need one running program and don't care how it starts. */
const inProgram =
  (measure: (program: Program, service: RunningService) => Promise<Figure[]>): Benchmark =>
  async (options) => {
    const program = await startProgram(options);
    try {
      return await measure(program, options.service);
    } finally {
      // Quits and clears up even when the measuring fails. The home goes last, since the program
      // uses it while it runs.
      await program.quit();
      discard(program.home);
    }
  };

/** `npm run bench` runs all, `npm run bench start panels` only these. Each has a service of its own. */
const BENCHMARKS: Record<string, Benchmark> = {
  start,
  rest: inProgram(rest),
  page: inProgram(firstScreen),
  panels: inProgram(panels),
  lists: inProgram(longLists),
  bridge: inProgram(bridge),
  chat: inProgram(chat),
  workflows: inProgram(workflows),
  portal: inProgram(portal),
  ledger: inProgram(ledger),
  graph: inProgram(graph),
  documents: inProgram(documents),
  readers: inProgram(readers),
  storage,
  discovery,
};

const names = process.argv.length > 2 ? process.argv.slice(2) : Object.keys(BENCHMARKS);
const screen = await startScreen();
const figures: Figure[] = [];
try {
  for (const name of names) {
    const benchmark = BENCHMARKS[name];
    // A wrong name is noticed only when its turn comes; the benchmarks named before it have run by
    // then.
    if (!benchmark) throw new Error(`no benchmark ${name}: ${Object.keys(BENCHMARKS).join(' ')}`);
    const service = await startService();
    figures.push(...(await benchmark({ display: screen.display, service })));
    await service.close();
  }
} finally {
  screen.stop();
  // Also reached after a failure, so the figures gathered until then are still printed.
  print(figures);
}
// Ends the process even if something still open would keep it alive. After a failure this line
// isn't reached.
process.exit(0);
