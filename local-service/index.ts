/** The online service on this machine, as a process of its own. */
import { parseArgs } from 'node:util';
import { startAgents } from './routes/dispatch/agents.ts';
import { startService } from './server.ts';

const { values } = parseArgs({
  options: {
    port: { type: 'string', default: process.env.KIV_SERVICE_PORT ?? '8600' },
    data: { type: 'string' },
    'token-seconds': { type: 'string' },
    'chunks-per-second': { type: 'string' },
    strict: { type: 'string' },
    stay: { type: 'boolean', default: false },
  },
});
const tokenSeconds = values['token-seconds'];
const chunksPerSecond = values['chunks-per-second'];

const { origin } = await startService({
  port: Number(values.port),
  ...(values.data && { dataDir: values.data }),
  ...(tokenSeconds && { tokenSeconds: Number(tokenSeconds) }),
  ...(values.strict && { strict: Number(values.strict) }),
  ...(chunksPerSecond && { pace: { chunksPerSecond: Number(chunksPerSecond) } }),
});
await startAgents();
console.log(JSON.stringify({ origin }));

// Whoever started it holds its standard input: when that closes, the program is gone.
if (!values.stay) {
  for (const event of ['end', 'close', 'error']) process.stdin.once(event, () => process.exit(0));
  process.stdin.resume();
}
