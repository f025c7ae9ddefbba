import { startService } from '#local-service/server.ts';
import { discard, startProgram, startScreen } from '../window.ts';
import { bridge } from './bridge.ts';
import { chat } from './chat.ts';
import { print, type Figure } from './report.ts';
import { start } from './start.ts';

// `npm run bench`, with names to run only some: start bridge chat
const wanted = process.argv.slice(2);
const asked = (name: string): boolean => wanted.length === 0 || wanted.includes(name);

const [screen, service] = await Promise.all([startScreen(), startService()]);
const figures: Figure[] = [];
if (asked('start')) figures.push(...(await start(screen.display, service.origin)));

const program = await startProgram({ display: screen.display, service });
if (asked('bridge')) figures.push(...(await bridge(program)));
if (asked('chat')) figures.push(...(await chat(program, service)));

await program.quit();
await service.close();
screen.stop();
discard(program.home);
print(figures);
process.exit(0);
