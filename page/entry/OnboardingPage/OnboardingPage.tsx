/*
 * Greets the user by name, shows in three steps how the work begins, and leads on to the choice of
 * a solution. The texts are constant lists; only the name comes from the auth store. The skip
 * button and the main button share one handler, which records the onboarding as done and then
 * navigates.
 */
import { useEffect, useRef } from 'react';
import { useNavigate } from 'react-router';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { BrandHeader } from '../BrandHeader.tsx';
import { firstName } from './greeting.ts';

/**
 * The order counts, since the step numbers come from the index. Labels serve as React keys and
 * must differ, and the heading on the page says three steps in words, so it has to change with the
 * length of this list.
 */
const usageSteps = [
  { icon: '🏢', label: '选行业方案', description: '从 24 个行业模板中选择最匹配的' },
  { icon: '🤖', label: 'AI 专家就位', description: '领域 AI 团队自动配置完毕' },
  { icon: '⚡', label: '开始协作', description: '对话、工作流、计算一键启动' },
];

/**
 * Shown without numbers, so the order carries no meaning, but the labels are keys here too.
 */
const anyTime = [
  { icon: '💬', label: '对话提问' },
  { icon: '\u2699\uFE0F', label: '运行自动化工作流' },
  { icon: '🔄', label: '切换行业方案' },
];

/**
 * The line that joins the steps is a pseudo-element of each item but the last. It starts at
 * top-10, just under the size-10 circle, and left-5 is half that width, so it runs from the
 * circle's middle; resizing the circle means changing both.
 */
function Steps() {
  return (
    <ol className="mt-5">
      {usageSteps.map(({ icon, label, description }, index) => (
        <li
          key={label}
          className="relative flex gap-4 pb-5 not-last:before:absolute not-last:before:top-10 not-last:before:bottom-0 not-last:before:left-5 not-last:before:w-px not-last:before:bg-edge last:pb-0"
        >
          <span className="grid size-10 shrink-0 place-items-center rounded-full border border-edge bg-surface text-title">
            <Emoji>{icon}</Emoji>
          </span>
          <div className="min-w-0">
            <p className="text-caption text-faint">步骤 {index + 1}</p>
            <p className="font-strong">{label}</p>
            <p className="text-muted">{description}</p>
          </div>
        </li>
      ))}
    </ol>
  );
}

/** Greets a new user once and leads to the solutions. */
export function OnboardingPage() {
  const user = useAuthStore((state) => state.user);
  const markOnboardingDone = useSolutionStore((state) => state.markOnboardingDone);
  const navigate = useNavigate();
  // Lets the effect below focus the main button once, after the first render.
  const next = useRef<HTMLButtonElement>(null);
  // Enter leads on, but in a low window the greeting still comes first.
  useEffect(() => next.current?.focus({ preventScroll: true }), []);

  // The store is told before the route changes, so the next screen opens with the onboarding
  // already marked. Replacing the entry keeps Back from returning to the greeting.
  const firstRunDone = (): void => {
    markOnboardingDone();
    void navigate('/pick', { replace: true });
  };

  // Only main scrolls, so the skip button in the bar stays in reach in a low window. The inner
  // min-h-full centres short content, yet lets tall content grow downwards instead of being cut
  // off at the top.
  return (
    <div className="flex h-dvh animate-appear flex-col">
      <BrandHeader>
        <Button
          look="quiet"
          size="small"
          aria-label="跳过引导，直接进入方案选择"
          onClick={firstRunDone}
        >
          跳过引导 →
        </Button>
      </BrandHeader>
      <main id="main-content" className="min-h-0 flex-1 overflow-y-auto px-6 py-8">
        <div className="mx-auto flex min-h-full max-w-form flex-col justify-center">
          <div>
            <Badge>
              <Emoji>✨</Emoji>欢迎加入 KIV
            </Badge>
          </div>
          <h1 className="mt-3 line-clamp-2 text-display font-strong wrap-anywhere">
            你好，{firstName(user)} <Emoji>👋</Emoji>
          </h1>
          <p className="mt-1 text-muted">KIV 是 AI 员工派遣平台，为你的行业配备专业 AI 团队。</p>

          <section className="mt-8">
            <h2 className="text-title font-strong">三步开始 AI 专家协作</h2>
            <p className="text-muted">从选方案到第一次 AI 回答，只需不到 1 分钟。</p>
            <Steps />
          </section>

          <section className="mt-6 border-t border-line pt-4">
            <h2 className="text-caption text-muted">你可以随时</h2>
            <ul className="mt-2 flex flex-wrap gap-x-6 gap-y-1.5">
              {anyTime.map(({ icon, label }) => (
                <li key={label} className="flex items-center gap-2">
                  <Emoji>{icon}</Emoji>
                  {label}
                </li>
              ))}
            </ul>
          </section>

          <div className="mt-6">
            <Button ref={next} look="primary" onClick={firstRunDone}>
              选择我的行业方案
            </Button>
          </div>
        </div>
      </main>
    </div>
  );
}
