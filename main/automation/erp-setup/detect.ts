import type { AutoSetupReport, ErpDetection } from '#bridge/automation/erp-setup.ts';
import { systemProgram } from '../../support/programs/powershell.ts';
import { thisMachine, type Machine } from './machine.ts';
import { ERP_REGISTRY, findErp, unknownErp, type ErpRegistryEntry } from './registry.ts';

type Found = Partial<Pick<ErpDetection, 'installed' | 'running' | 'installPath'>>;

function inRegistry(keys: string[], { readKey }: Machine): Found {
  const key = keys.map(readKey).find(Boolean);
  return key ? { installed: true, installPath: key.value || undefined } : {};
}

async function amongProcesses(names: string[], { run }: Machine): Promise<Found> {
  const { output } = await run(systemProgram('tasklist.exe'), ['/FO', 'CSV', '/NH'], 5000);
  const lines = output.toLowerCase().split('\n');
  const running = names.some((name) =>
    lines.some((line) => line.startsWith(`"${name.toLowerCase()}`)),
  );
  return running ? { installed: true, running } : {};
}

async function lookFor(row: ErpRegistryEntry, machine: Machine): Promise<Found> {
  const found = {
    ...inRegistry(row.registryPaths ?? [], machine),
    ...(await amongProcesses(row.processNames, machine)),
  };
  if (found.installed) return found;
  const installPath = row.processNames.map(machine.onSearchPath).find(Boolean);
  return installPath ? { installed: true, installPath } : {};
}

export async function detectErp(row: ErpRegistryEntry, machine: Machine): Promise<ErpDetection> {
  const { id, name, webUrl, zone } = row;
  const found = machine.system === 'win32' ? await lookFor(row, machine) : {};
  const webAvailable = webUrl !== undefined;
  return { id, name, installed: false, running: false, webAvailable, webUrl, zone, ...found };
}

export async function detect(id?: unknown) {
  if (!id) return Promise.all(ERP_REGISTRY.map((row) => detectErp(row, thisMachine)));
  const row = findErp(id);
  return row ? detectErp(row, thisMachine) : { success: false as const, error: unknownErp(id) };
}

function stateLine({ name, installed, running, webAvailable }: ErpDetection): string {
  if (installed) return `  ✅ ${name} — ${running ? '已安装且运行中' : '已安装'}`;
  return webAvailable ? `  🌐 ${name} — Web 版可用` : `  ❌ ${name} — 未安装`;
}

/** Reports on the given tools, or on the ERPs. It installs nothing. */
export async function autoSetupAll(ids?: unknown, machine = thisMachine): Promise<AutoSetupReport> {
  const targets = ERP_REGISTRY.filter(({ id, zone }) =>
    Array.isArray(ids) ? ids.includes(id) : zone === 'safe',
  );
  const detection = await Promise.all(targets.map((row) => detectErp(row, machine)));
  const absent = detection.filter(({ installed }) => !installed);
  const onWeb = absent.filter(({ webAvailable }) => webAvailable);
  const lines = [`检测 ${detection.length} 个应用:`, ...detection.map(stateLine)];
  if (onWeb.length > 0) {
    lines.push('', '以下可直接使用 Web 版（推荐）:');
    lines.push(...onWeb.map(({ name, webUrl }) => `  🌐 ${name}: ${webUrl}`));
  }
  const needInstall = absent.filter(({ webAvailable }) => !webAvailable).map(({ id }) => id);
  return { detection, needInstall, message: lines.join('\n') };
}
