/*
 * Draws the screen where a user signs in or signs up, by e-mail form or through Google in the
 * browser. The chosen mode, the message for the form and the way onward are held here, while the
 * form and the web sign-in report back through callbacks. Every sign-in ends in one navigation to
 * the route that the stored onboarding state selects; a sign-up goes to the welcome page or back
 * to the login tab. A question about a link from the browser is laid over the screen until it is
 * answered.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { useNavigate, useSearchParams } from 'react-router';
import { lazily } from '#page/ui/states/lazily.tsx';
import { useSignInLinks } from '#page/session/sign-in-link.ts';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { EXTERNAL_SITE_BASE, SERVICE_IS_OWN } from '#page/service/address.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Tabs } from '#page/ui/actions/Tabs.tsx';
import { TextLink } from '#page/ui/actions/TextLink.tsx';
import { AuthForm } from './AuthForm.tsx';
import type { SignInMode } from './checks.ts';
import { GoogleMark } from './GoogleMark.tsx';
import { usePostSignInRoute } from './next-route.ts';
import { useWebSignIn } from './web-sign-in.ts';

/**
 * Rendered only while there is a question, so the dialog is left out of the static imports; the
 * loader picks the named export out of its module.
 */
const SignInQuestion = lazily(async () => (await import('./SignInQuestion.tsx')).SignInQuestion);

/** A code that comes with the address or with a link opens the sign-up. */
function useReferral(onCode: () => void): void {
  const [query] = useSearchParams();
  const fromAddress = query.get('ref');
  const fromLink = useSignInLinks(({ referralCode }) => referralCode);
  // An effect event sees the newest onCode without being a dependency, so a new callback on each
  // render does not take the same code twice.
  const take = useEffectEvent((code: string | null | undefined) => {
    // An address without ref gives null and an emptied link store gives undefined; stopping here
    // keeps them from erasing a code already stored.
    if (!code) return;
    useAuthStore.getState().setReferralCode(code);
    // Emptying the slot makes the same code count as a change when a second link brings it;
    // otherwise the effect would not run again.
    useSignInLinks.setState({ referralCode: undefined });
    onCode();
  });
  useEffect(() => take(fromAddress), [fromAddress]);
  // Runs after the effect for the address, so with ?ref=A and a link's B both present at the first
  // render, B is stored last and stays.
  useEffect(() => take(fromLink), [fromLink]);
}

export function AuthPage() {
  const [mode, setMode] = useState<SignInMode>('login');
  const [message, setMessage] = useState('');
  const navigate = useNavigate();
  const next = usePostSignInRoute();
  // Replaces the history entry, so that Back does not lead to the sign-in screen again.
  const goOn = (): void => void navigate(next, { replace: true });
  const web = useWebSignIn(goOn);
  useReferral(() => setMode('register'));

  const open = (tab: SignInMode): void => {
    setMode(tab);
    setMessage('');
    useAuthStore.getState().clearError();
  };
  // With needVerify nobody is signed in yet, so the user stays here. The tab is set directly
  // because open() would blank the message that has just been set.
  const signedUp = ({ needVerify }: { needVerify?: true }): void => {
    if (!needVerify) {
      void navigate('/welcome', { replace: true });
      return;
    }
    setMessage('注册成功！请查收邮箱完成验证，然后登录。');
    setMode('login');
  };

  return (
    <main
      id="main-content"
      className="h-dvh overflow-y-auto px-6 [scrollbar-gutter:stable_both-edges] pt-[max(2rem,calc((100dvh-35rem)*0.55))] pb-8"
    >
      <div className="mx-auto w-80 max-w-full">
        <h1 className="text-wordmark font-strong">KIV</h1>
        <p className="mt-2 text-muted">AI 专业服务 · 智能派遣</p>
        <div className="mt-8 mb-5">
          <Tabs
            label="登录或注册"
            tabs={[
              { id: 'login', label: '登录' },
              { id: 'register', label: '注册' },
            ]}
            value={mode}
            onChange={open}
          />
        </div>
        <Button wide busy={web.awaiting} onClick={web.start}>
          {!web.awaiting && <GoogleMark />}
          {web.awaiting ? '等待 Google 授权...' : '使用 Google 账号登录'}
        </Button>
        {web.awaiting && (
          <p role="status" className="mt-2 text-caption text-muted">
            已在浏览器中打开 Google 登录页面，完成后将自动返回。
          </p>
        )}
        <p className="my-3.5 flex items-center gap-3 text-caption text-faint before:h-px before:flex-1 before:bg-line after:h-px after:flex-1 after:bg-line">
          或
        </p>
        <AuthForm
          mode={mode}
          message={message}
          onMessage={setMessage}
          onSignedIn={goOn}
          onSignedUp={signedUp}
        />
        {SERVICE_IS_OWN && mode === 'login' && (
          <p className="mt-3 text-caption text-muted">
            正在使用本机服务：任意邮箱加至少 6 位的密码即可登录。
          </p>
        )}
        <p className="mt-6 text-caption text-muted">
          登录即表示同意
          <TextLink href={`${EXTERNAL_SITE_BASE}/terms`}>服务条款</TextLink>和
          <TextLink href={`${EXTERNAL_SITE_BASE}/privacy`}>隐私政策</TextLink>
        </p>
      </div>
      {web.question && (
        <SignInQuestion
          // A press on one question must not count for the next.
          key={`${web.question.callback.token} ${web.question.verdict.asks}`}
          {...web.question}
          {...web.answers}
        />
      )}
    </main>
  );
}
