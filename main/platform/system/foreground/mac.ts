import { runProgram } from '../../../support/run-program.ts';
import type { ForegroundWindow } from '../../platform.ts';

/** The name on the first line and the title behind it, so that a title may hold anything. */
const script = `
tell application "System Events"
  set frontProcess to first application process whose frontmost is true
  set appName to name of frontProcess
  set windowTitle to ""
  try
    set windowTitle to "" & (name of front window of frontProcess)
  end try
end tell
return appName & linefeed & windowTitle`;

async function ask(): Promise<ForegroundWindow | undefined> {
  const { text } = await runProgram('/usr/bin/osascript', ['-e', script], { timeout: 3000 });
  const [app, ...title] = text.replace(/\n$/, '').split('\n');
  return app ? { app, title: title.join('\n'), pid: 0 } : undefined;
}

let asking: ReturnType<typeof ask> | undefined;

/** Who asks while an answer is on its way shares it. */
export const foregroundOnMac = (): ReturnType<typeof ask> =>
  (asking ??= ask().finally(() => (asking = undefined)));
