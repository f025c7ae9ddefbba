import { randomUUID } from 'node:crypto';
import { powershell } from '#main/support/programs/powershell.ts';
import { runProgram } from '#main/support/programs/run-program.ts';
import type { Notice } from '../../platform.ts';
import { setClass } from '../os/windows/registry.ts';
import type { Notifier } from './notifier.ts';

/** What the system files our notices under. */
const ID = 'Kiv.Zidever';

const script = [
  "$ErrorActionPreference = 'Stop'",
  '$text = [Text.Encoding]::UTF8.GetString([Convert]::FromBase64String([Console]::In.ReadToEnd()))',
  '$null = [Windows.UI.Notifications.ToastNotificationManager, Windows.UI.Notifications, ContentType = WindowsRuntime]',
  '$null = [Windows.Data.Xml.Dom.XmlDocument, Windows.Data.Xml.Dom.XmlDocument, ContentType = WindowsRuntime]',
  '$xml = New-Object Windows.Data.Xml.Dom.XmlDocument',
  '$xml.LoadXml($text)',
  '$toast = New-Object Windows.UI.Notifications.ToastNotification $xml',
  `[Windows.UI.Notifications.ToastNotificationManager]::CreateToastNotifier('${ID}').Show($toast)`,
].join('; ');

/** A click makes the system open this link, and so start the program once more: the running one hears of it. */
const CLICKED = 'kiv-desktop://notice/';
const waiting = new Map<string, (clicked: boolean) => void>();
/** Older ones are given up: most notices are never clicked. */
const MOST = 100;

function click(id: string): Promise<boolean> {
  const [oldest] = waiting.keys();
  if (oldest !== undefined && waiting.size >= MOST) {
    waiting.get(oldest)?.(false);
    waiting.delete(oldest);
  }
  return new Promise((resolve) => {
    waiting.set(id, resolve);
  });
}

/** True when another start only brought a click. */
export function isNoticeClick(args: string[]): boolean {
  const link = args.find((arg) => arg.startsWith(CLICKED));
  if (link === undefined) return false;
  const id = link.slice(CLICKED.length).replace(/\/$/, '');
  waiting.get(id)?.(true);
  waiting.delete(id);
  return true;
}

const escaped = (text: string): string =>
  text
    // oxlint-disable-next-line no-control-regex -- these signs can't stand in the text at all
    .replaceAll(/[\0-\x08\x0b\x0c\x0e-\x1f]/g, '')
    .replaceAll(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`);

export const toast = ({ title, body, urgency }: Notice, id: string): string =>
  [
    `<toast activationType="protocol" launch="${CLICKED}${id}">`,
    '<visual><binding template="ToastGeneric">',
    `<text>${escaped(title)}</text><text>${escaped(body)}</text>`,
    '</binding></visual>',
    urgency === 'low' ? '<audio silent="true"/>' : '',
    '</toast>',
  ].join('');

export const windows: Notifier = {
  supported: () => true,
  show: async (notice, { name, icon }, signal) => {
    setClass(`AppUserModelId\\${ID}`, 'DisplayName', name);
    if (icon) setClass(`AppUserModelId\\${ID}`, 'IconUri', icon);
    const id = randomUUID();
    await runProgram(powershell(), ['-NoProfile', '-NonInteractive', '-Command', script], {
      input: Buffer.from(toast(notice, id)).toString('base64'),
      signal,
    });
    return click(id);
  },
};
