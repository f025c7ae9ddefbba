import { startService } from '#local-service/server.ts';
import { signIn } from '../steps.ts';
import { discard, startProgram, startScreen } from '../window.ts';
import { bridge } from './bridge.ts';
import { chat } from './chat.ts';
import { discovery } from './discovery.ts';
import { documents } from './documents.ts';
import { ledger } from './ledger.ts';
import { graph } from './graph.ts';
import { firstScreen, workScreen } from './page.ts';
import { portal } from './portal.ts';
import { readers } from './readers.ts';
import { print, type Figure } from './report.ts';
import { start } from './start.ts';
import { storage } from './storage.ts';
import { workflows } from './workflows.ts';

// `npm run bench`, with names to run only some: start page bridge documents readers workflows chat portal storage ledger discovery
const wanted = process.argv.slice(2);
const asked = (name: string): boolean => wanted.length === 0 || wanted.includes(name);

const [screen, service] = await Promise.all([startScreen(), startService()]);
const options = { display: screen.display, service };
const figures: Figure[] = [];
if (asked('start')) figures.push(...(await start(screen.display, service.origin)));

const program = await startProgram(options);
if (asked('page')) figures.push(...(await firstScreen(program)));
if (asked('bridge')) figures.push(...(await bridge(program)));
if (asked('documents')) figures.push(...(await documents(program)));
if (asked('readers')) figures.push(...(await readers(program)));
if (asked('chat') || asked('workflows')) await signIn(program.page);
if (asked('workflows')) figures.push(...(await workflows(program, service)));
if (asked('chat')) {
  figures.push(...(await chat(program, service)), ...(await workScreen(program)));
}
if (asked('portal')) figures.push(...(await portal(program, service)));
await program.quit();
discard(program.home);
if (asked('graph')) {
  const staff = await startProgram(options);
  await signIn(staff.page, 'staff@kiv.example');
  figures.push(...(await graph(staff)));
  await staff.quit();
  discard(staff.home);
}
if (asked('storage')) figures.push(...(await storage(options)));
if (asked('ledger')) figures.push(...(await ledger(options)));
if (asked('discovery')) figures.push(...(await discovery(options)));

await service.close();
screen.stop();
print(figures);
process.exit(0);
