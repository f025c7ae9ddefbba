import type { ErpInstallResult } from '#bridge/automation/erp-setup.ts';
import { platform } from '../../platform/index.ts';
import { attempt } from '../../platform/register.ts';
import { isText } from '../../support/values/checked.ts';
import { ipcRateLimit } from '../../support/guards.ts';
import { mainPage } from '../../support/page-link.ts';
import { detectErp } from './detect.ts';
import { thisMachine, type Machine } from './machine.ts';
import { findErp, unknownErp, type ErpRegistryEntry } from './registry.ts';
import { SetupSteps } from './steps.ts';

const INSTALL_TIMEOUT_MS = 300_000;
const AGREED = ['--accept-package-agreements', '--accept-source-agreements'];
const [CANCEL, WEB, DESKTOP] = ['取消', '使用 Web 版', '安装桌面版'] as const;

type Outcome = Omit<ErpInstallResult, 'steps'>;

interface Installation {
  row: ErpRegistryEntry;
  method: string;
  machine: Machine;
  steps: SetupSteps;
}

async function askUser({ name, zone, webUrl, configGuide }: ErpRegistryEntry): Promise<string> {
  const buttons = webUrl ? [CANCEL, WEB, DESKTOP] : [CANCEL, DESKTOP];
  const pressed = await platform.dialogs.message({
    kind: 'question',
    title: `安装 ${name}`,
    message: `是否安装 ${name}？`,
    detail: [
      `安全等级: ${zone === 'safe' ? '✅ 安全区（AI 可读写）' : '⚠️ 只读区（AI 仅读取）'}`,
      ...(webUrl ? [`也可使用 Web 版: ${webUrl}`] : []),
      `安装后配置: ${configGuide}`,
    ].join('\n'),
    buttons,
    cancel: 0,
    parent: mainPage.window,
  });
  return buttons[pressed] ?? CANCEL;
}

/** Through the package manager where that works, else through the vendor's page. Answers the method to report. */
async function installDesktop({ row, method, machine, steps }: Installation): Promise<string> {
  const choosing = steps.start(3, '选择安装方式');
  const { wingetId } = row;
  const winget = method === 'winget' && wingetId && machine.onSearchPath('winget');
  if (winget) {
    steps.succeed(choosing, '使用 winget 包管理器');
    const installing = steps.start(4, '执行安装');
    const args = ['install', '--id', wingetId, ...AGREED];
    const { ok, output } = await machine.run(winget, args, INSTALL_TIMEOUT_MS);
    if (ok) {
      steps.succeed(installing, 'winget 安装完成');
      return method;
    }
    steps.fail(installing, { error: output.trim() || '安装失败' });
  }
  steps.succeed(choosing, '引导用户下载安装');
  const opening = steps.start(4, '打开下载页面');
  await platform.outside.openUrl(row.downloadUrl);
  steps.succeed(opening, `已打开 ${row.name} 官方下载页面`);
  return winget ? 'download' : method;
}

async function guide(installation: Installation): Promise<Outcome> {
  const { row, machine, steps } = installation;
  const { name, webUrl, configGuide } = row;

  const detecting = steps.start(1, '检测现有安装');
  const { installed, running, installPath } = await detectErp(row, machine);
  if (installed) {
    steps.succeed(detecting, `${name} 已安装${running ? '且正在运行' : ''}`);
    const message = `${name} 已安装${installPath ? `（${installPath}）` : ''}`;
    return { success: true, method: 'existing', message };
  }
  steps.succeed(detecting, '未检测到安装');

  const asking = steps.start(2, '用户确认');
  const choice = await askUser(row);
  if (choice === CANCEL) {
    steps.fail(asking, { detail: '用户取消' });
    return { success: false, method: 'cancelled', message: '用户取消安装' };
  }
  if (choice === WEB && webUrl) {
    steps.succeed(asking, '选择 Web 版');
    await platform.outside.openUrl(webUrl);
    const message = `已在浏览器中打开 ${name} Web 版，请登录后 Kiv Zidever 将通过 CDP 自动连接`;
    return { success: true, method: 'web', message };
  }
  steps.succeed(asking, '确认安装桌面版');

  const method = await installDesktop(installation);
  steps.succeed(steps.start(5, '配置引导'), configGuide);
  return { success: true, method, message: `${name} 安装引导完成。${configGuide}` };
}

const failed = (message: string): ErpInstallResult => ({
  success: false,
  method: 'none',
  message,
  steps: [],
});

export async function guideInstallation(
  row: ErpRegistryEntry,
  method: string,
  machine: Machine,
): Promise<ErpInstallResult> {
  const steps = new SetupSteps();
  const outcome = await attempt(() => guide({ row, method, machine, steps }));
  if (!('error' in outcome)) return { ...outcome, steps: steps.list };
  // The box or the browser could not be opened.
  const unfinished = steps.list.find(({ status }) => status === 'running');
  if (unfinished) steps.fail(unfinished, { error: outcome.error });
  return { ...failed(outcome.error), steps: steps.list };
}

export async function installErp(id: unknown, method?: unknown): Promise<ErpInstallResult> {
  if (!ipcRateLimit('erpSetup:install', 3)) return failed('操作频率超限');
  const row = findErp(id);
  if (!row) return failed(unknownErp(id));
  return guideInstallation(row, isText(method) && method ? method : 'winget', thisMachine);
}

export async function openWebVersion(id: unknown) {
  const url = findErp(id)?.webUrl;
  if (!url) throw new Error('该 ERP 无 Web 版');
  await platform.outside.openUrl(url);
  return { success: true as const, url };
}
