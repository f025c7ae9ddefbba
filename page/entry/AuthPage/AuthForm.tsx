import { Eye, EyeOff } from 'lucide-react';
import { useRef, useState, type FormEvent } from 'react';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { API_BASE } from '#page/service/client.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { TextLink } from '#page/ui/actions/TextLink.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import { findProblems, type SignInMode } from './checks.ts';
import { ReferralCode } from './ReferralCode.tsx';

const wording = {
  login: {
    send: '登录',
    sending: '登录中...',
    password: '输入密码',
    autoComplete: 'current-password',
  },
  register: {
    send: '注册',
    sending: '注册中...',
    password: '至少 6 位',
    autoComplete: 'new-password',
  },
} as const;

interface AuthFormProps {
  mode: SignInMode;
  message: string;
  onMessage: (message: string) => void;
  onSignedIn: () => void;
  onSignedUp: (answer: { needVerify?: true }) => void;
}

export function AuthForm({ mode, message, onMessage, onSignedIn, onSignedUp }: AuthFormProps) {
  const { loading, error, emailUnverified, login, register, resendVerification } = useAuthStore();
  const [email, setEmail] = useState('');
  const [password, setPassword] = useState('');
  const [username, setUsername] = useState('');
  const [visible, setVisible] = useState(false);
  const [tried, setTried] = useState<SignInMode>();
  const [resending, setResending] = useState(false);
  // The last refusal stays while the next request runs: otherwise the button would slip from under the pointer.
  const [before, setBefore] = useState({ error, emailUnverified });
  const refusal = loading ? before : { error, emailUnverified };
  const form = useRef<HTMLFormElement>(null);
  const words = wording[mode];
  // Nobody is told off before having tried; from then on a mended field is sound at once.
  const problems = tried === mode ? findProblems(mode, email.trim(), password.trim()) : {};

  const submit = async (event: FormEvent): Promise<void> => {
    event.preventDefault();
    onMessage('');
    const address = email.trim();
    const secret = password.trim();
    const found = findProblems(mode, address, secret);
    setTried(mode);
    const wrong = found.email ? '[type=email]' : found.password && '[autocomplete$=password]';
    if (wrong) {
      form.current?.querySelector<HTMLElement>(wrong)?.focus();
      return;
    }
    setBefore({ error, emailUnverified });
    if (mode === 'login') {
      if (await login(address, secret)) onSignedIn();
      return;
    }
    const answer = await register(address, secret, username.trim() || undefined);
    if (answer.ok) onSignedUp(answer);
  };

  const resend = async (): Promise<void> => {
    setBefore({ error, emailUnverified });
    setResending(true);
    const answer = await resendVerification(email.trim());
    setResending(false);
    if (answer.ok) onMessage(answer.message || '确认邮件已发送，请查收');
  };

  return (
    <form ref={form} noValidate onSubmit={(event) => void submit(event)} className="space-y-3">
      {mode === 'register' && (
        <>
          <TextField
            label="用户名（可选）"
            placeholder="选填，默认使用邮箱前缀"
            autoComplete="nickname"
            value={username}
            onChange={setUsername}
          />
          <ReferralCode />
        </>
      )}
      <TextField
        label="邮箱"
        type="email"
        placeholder="name@example.com"
        autoComplete="email"
        autoFocus
        value={email}
        onChange={setEmail}
        {...(problems.email && { error: problems.email })}
      />
      <div className="relative">
        <TextField
          label="密码"
          type={visible ? 'text' : 'password'}
          placeholder={words.password}
          autoComplete={words.autoComplete}
          value={password}
          onChange={setPassword}
          {...(problems.password && { error: problems.password })}
          end={
            <IconButton
              icon={visible ? EyeOff : Eye}
              label={visible ? 'hide password' : 'show password'}
              tip={visible ? '隐藏密码' : '显示密码'}
              size="small"
              onClick={() => setVisible(!visible)}
            />
          }
        />
        {/* Stands beside the label, but comes after the field for the keyboard. */}
        {mode === 'login' && (
          <div className="absolute top-0 right-0 text-caption">
            <TextLink alone href={`${API_BASE}/user/forgot-password`}>
              忘记密码？
            </TextLink>
          </div>
        )}
      </div>
      {refusal.error && (
        <Notice
          tone="bad"
          action={
            refusal.emailUnverified &&
            email.trim() && (
              <Button
                look="quiet"
                size="small"
                busy={resending}
                disabled={loading}
                onClick={() => void resend()}
              >
                重发确认邮件
              </Button>
            )
          }
        >
          {refusal.error}
        </Notice>
      )}
      {message && <Notice tone="good">{message}</Notice>}
      <div className="pt-1">
        <Button type="submit" look="primary" wide busy={loading && !resending} disabled={loading}>
          {loading && !resending ? words.sending : words.send}
        </Button>
      </div>
    </form>
  );
}
