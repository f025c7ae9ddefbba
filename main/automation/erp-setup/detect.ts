import type { AutoSetupReport, ErpDetection } from '#bridge/automation/erp-setup.ts';
import { pathIn, queryKey } from '../../platform/system/os/windows/registry.ts';
import { systemProgram } from '../../support/programs/powershell.ts';
import { onSearchPath, thisMachine, type Machine } from './machine.ts';
import { ERP_REGISTRY, findErp, unknownErp, type ErpRegistryEntry } from './registry.ts';

type Found = Partial<Pick<ErpDetection, 'installed' | 'running' | 'installPath'>>;

async function inRegistry(keys: string[], { run }: Machine): Promise<Found> {
  const reg = async (args: string[]) => {
    const { ok, output } = await run(systemProgram('reg.exe'), args, 5000);
    return ok ? output : undefined;
  };
  for (const key of keys) {
    const printed = await queryKey(key, reg);
    if (printed) return { installed: true, installPath: pathIn(printed) };
  }
  return {};
}

async function amongProcesses(names: string[], { run }: Machine): Promise<Found> {
  for (const name of names) {
    const args = ['/FI', `IMAGENAME eq ${name}*`, '/NH'];
    const { ok, output } = await run(systemProgram('tasklist.exe'), args, 5000);
    // Without a match it succeeds too, and prints a sentence.
    if (ok && output.toLowerCase().includes(name.toLowerCase())) {
      return { installed: true, running: true };
    }
  }
  return {};
}

async function lookFor(row: ErpRegistryEntry, machine: Machine): Promise<Found> {
  const found = {
    ...(await inRegistry(row.registryPaths ?? [], machine)),
    ...(await amongProcesses(row.processNames, machine)),
  };
  if (found.installed) return found;
  for (const name of row.processNames) {
    const installPath = await onSearchPath(name, machine);
    if (installPath) return { installed: true, installPath };
  }
  return {};
}

export async function detectErp(row: ErpRegistryEntry, machine: Machine): Promise<ErpDetection> {
  const { id, name, webUrl, zone } = row;
  const found = machine.system === 'win32' ? await lookFor(row, machine) : {};
  const webAvailable = webUrl !== undefined;
  return { id, name, installed: false, running: false, webAvailable, webUrl, zone, ...found };
}

async function detectAllErps(): Promise<ErpDetection[]> {
  const all: ErpDetection[] = [];
  for (const row of ERP_REGISTRY) all.push(await detectErp(row, thisMachine));
  return all;
}

export async function detect(id?: string) {
  if (!id) return detectAllErps();
  const row = findErp(id);
  return row ? detectErp(row, thisMachine) : { success: false as const, error: unknownErp(id) };
}

function stateLine({ name, installed, running, webAvailable }: ErpDetection): string {
  if (installed) return `  ✅ ${name} — ${running ? '已安装且运行中' : '已安装'}`;
  return webAvailable ? `  🌐 ${name} — Web 版可用` : `  ❌ ${name} — 未安装`;
}

/** Reports on the given tools, or on the ERPs. It installs nothing. */
export async function autoSetupAll(
  ids?: string[],
  machine = thisMachine,
): Promise<AutoSetupReport> {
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
