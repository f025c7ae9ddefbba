/*
 * Shows notices on macOS by AppleScript and reports each as not clicked as soon as the script
 * ends.
 */
import { runProgram } from '#main/support/programs/run-program.ts';
import type { Notifier } from './notifier.ts';

const script = `on run {title, body, sound}
  if sound is "" then
    display notification body with title title
  else
    display notification body with title title sound name sound
  end if
end run`;

/** macOS tells only application bundles about a click. */
export const mac: Notifier = {
  supported: () => true,
  show: async ({ title, body, urgency }, _program, signal) => {
    const sound = urgency === 'low' ? '' : 'default';
    // The texts travel as arguments, not inside the script, so quotes in them can't break it.
    await runProgram('osascript', ['-e', script, title, body, sound], { signal });
    return false;
  },
};
