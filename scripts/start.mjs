// `npm start`: sets up what is missing, then runs the program in this process. `--dev` adds live reload.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { createServer } from 'node:net';
import { homedir } from 'node:os';
import { join } from 'node:path';
import { dist, ensureBuilt, ensurePackages, ensureSystem, onPath } from './set-up.mjs';

const dev = process.argv.includes('--dev');
process.argv = process.argv.filter((argument) => argument !== '--dev');

ensurePackages();
ensureSystem();
await ensureBuilt();

async function freePort() {
  const server = createServer().listen(0, '127.0.0.1');
  await once(server, 'listening');
  const { port } = server.address();
  server.close();
  return port;
}

/** Without a screen the program runs on a virtual one. */
async function ensureDisplay() {
  if (process.platform !== 'linux' || process.env.DISPLAY || process.env.WAYLAND_DISPLAY) return;
  if (!onPath('Xvfb')) {
    console.log('没有找到显示器。请先安装虚拟显示器：sudo apt-get install xvfb');
    return;
  }
  const screen = spawn(
    'Xvfb',
    ['-displayfd', '3', '-screen', '0', '1600x1000x24', '-nolisten', 'tcp'],
    {
      stdio: ['ignore', 'ignore', 'ignore', 'pipe'],
    },
  );
  const [name] = await once(screen.stdio[3], 'data');
  process.env.DISPLAY = `:${String(name).trim()}`;
  console.log(`没有显示器，程序运行在虚拟显示器 ${process.env.DISPLAY} 上`);
  process.on('exit', () => screen.kill());
}

/**
 * When no other service is named, this machine's own answers. It ends with this process, so who is started by it, such
 * as the program after an update, needs a new one.
 */
async function ensureService() {
  const { KIV_API_ORIGIN, KIV_OWN_SERVICE } = process.env;
  if (KIV_API_ORIGIN && KIV_API_ORIGIN !== KIV_OWN_SERVICE) return;
  const port = await freePort();
  const data = join(homedir(), '.kiv-local-service');
  spawn(process.execPath, [`${dist}/local-service/index.js`, '--port', `${port}`, '--data', data], {
    stdio: ['pipe', 'ignore', 'inherit'],
  });
  process.env.KIV_API_ORIGIN = process.env.KIV_OWN_SERVICE = `http://127.0.0.1:${port}`;
  console.log('正在使用本机服务：任意邮箱加至少 6 位的密码即可登录，例如 demo@kiv.example。');
}

async function serveForDevelopment() {
  const { createServer: createPageServer } = await import('vite');
  const server = await createPageServer({ configFile: 'page/vite.config.ts' });
  await server.listen();
  process.env.KIV_DEV_SERVER_URL = server.resolvedUrls.local[0];
}

await Promise.all([ensureDisplay(), ensureService(), dev && serveForDevelopment()]);
await import(`../${dist}/main/launch.js`);
