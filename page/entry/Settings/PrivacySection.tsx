/*
 * Draws a switch for each entry of privacyModules and carries a change to the program behind the
 * page. The stored flags are read once on opening; after that the local copy follows the changes
 * made here. Turning a module on may first need consent, then the module's own turn function is
 * called, and the switch moves only when that has succeeded.
 */
import type { ZideverBridge } from '#bridge/index.ts';
import { useEffect, useState } from 'react';
import { askBackEnd } from '#page/service/bridge.ts';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Switch } from '#page/ui/fields/Switch.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { askToConfirm } from '#page/ui/overlays/ask-to-confirm.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import { privacyModules, type PrivacyModule } from './privacy-modules.ts';

/** Parts of the program that look at more than the user's questions: off until switched on here. */
export function PrivacySection({ bridge }: { bridge: ZideverBridge }) {
  // Empty until the flags arrive, and the values are unknown in type. Only exactly true counts as
  // on, so a missing or odd value shows as off.
  const [flags, setFlags] = useState<Record<string, unknown>>({});
  const [turning, setTurning] = useState<string>();
  const [failure, setFailure] = useState<string>();

  useEffect(() => {
    // The answer can be nothing at all, and the fallback to an empty object keeps the lookups by
    // key from failing.
    void askBackEnd(({ moduleFlags }) => moduleFlags.getAll()).then((all) => setFlags(all ?? {}));
  }, []);

  const turn = async ({ key, label, consent, turn: tell }: PrivacyModule): Promise<void> => {
    // The same test as in the drawing below, so a click asks for the opposite of what the switch
    // shows.
    const on = flags[key] !== true;
    setFailure(undefined);
    // Consent is asked only on the way on, and only for modules with a consent text. Switching off
    // goes through at once.
    if (on && consent) {
      const agreed = await askToConfirm({ title: `开启${label}`, text: consent, action: '开启' });
      if (!agreed) return;
    }
    // Set after the question, so refusing consent leaves no switch disabled.
    setTurning(key);
    try {
      await tell(bridge, on);
      // Runs only if the call did not throw, so a refused change leaves the switch where it was.
      // Building on the previous state keeps a change to another module that finished in the
      // meantime.
      setFlags((before) => ({ ...before, [key]: on }));
    } catch (error) {
      setFailure(`${label}未能${on ? '开启' : '关闭'}：${(error as Error).message}`);
    }
    // Reached after success and failure alike, because the catch does not throw again.
    setTurning(undefined);
  };

  return (
    <Section title="隐私与实验功能">
      <p className="mb-3 text-muted">
        以下功能默认关闭，开启后才会运行。数据均仅保存在本机、不上传，可随时关闭。
      </p>
      <Card flush>
        <ul className="divide-y divide-line">
          {privacyModules.map((module) => {
            const on = flags[module.key] === true;
            return (
              <li key={module.key} className="flex items-center gap-4 px-4 py-3">
                <div className="min-w-0 flex-1">
                  <p className="flex items-center gap-2">
                    {module.label}
                    {module.consent && <Badge>敏感</Badge>}
                  </p>
                  <p className="mt-0.5 text-caption text-muted">{module.description}</p>
                </div>
                <Switch
                  on={on}
                  label={`${on ? '关闭' : '开启'}${module.label}`}
                  disabled={turning === module.key}
                  onChange={() => void turn(module)}
                />
              </li>
            );
          })}
        </ul>
      </Card>
      {failure && (
        <div className="mt-3">
          <Notice tone="bad">{failure}</Notice>
        </div>
      )}
    </Section>
  );
}
