/*
 * Asks the user what has to be settled before a sign-in link from the browser is accepted. The
 * verdict selects one of three dialogs: the password of an address, whether an address is the
 * user's own, or whether to enter the account at all. Answers go back through the callbacks; only
 * the password dialog signs in by itself, through the auth store.
 */
import { useState } from 'react';
import type { AuthCallbackPayload } from '#bridge/shell.ts';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { mailAddress } from '#page/ui/format/index.ts';
import { ConfirmDialog } from '#page/ui/overlays/ask-to-confirm.tsx';
import { FormDialog } from '#page/ui/overlays/FormDialog.tsx';
import { countsOf } from '../Settings/local-data.ts';
import type { SignInLink, Verdict } from './whose-data.ts';

export interface OpenQuestion {
  callback: AuthCallbackPayload;
  /**
   * Kept with the open question so that a later link can be weighed against it: a less expected
   * one does not replace it.
   */
  expected: Pick<SignInLink, 'isAwaited' | 'isAnswer'>;
  isChecked: boolean;
  verdict: Verdict;
  /** What the address has on this machine, by table. */
  held: Record<string, number>;
}

interface SignInQuestionProps extends OpenQuestion {
  /** Yes to what was asked. */
  onAccept: () => void;
  /** The data stay closed; whether to sign in at all is asked next. */
  onEmpty: () => void;
  /**
   * Drops the question without signing anybody in.
   */
  onIgnore: () => void;
  /** The password was right: the service has signed its user in with that. */
  onPassword: () => void;
}

export function SignInQuestion(props: SignInQuestionProps) {
  const { callback, verdict, held, onAccept, onEmpty, onIgnore } = props;
  // Empty when the verdict opens no address. After onEmpty the verdict is { asks: 'account' }
  // alone, so both branches below are passed over and the last dialog warns of an unconfirmed
  // account.
  const address = verdict.opens && mailAddress(verdict.opens);
  if (address && verdict.asks === 'password') return <PasswordQuestion {...props} />;
  if (address && verdict.asks === 'address') {
    return (
      <ConfirmDialog
        title="用这个邮箱登录？"
        text="服务没有说明刚才登录的是谁，只有浏览器送来的链接写着这个邮箱。如果你还没有在浏览器中完成登录，请选「不是我的」。登录后会打开它在本机的资料。"
        points={[
          { what: '邮箱', of: address },
          { what: '本机资料', of: countsOf(held) },
        ]}
        action="确认登录"
        refusal="不是我的"
        onAnswer={(yes) => (yes ? onAccept() : onEmpty())}
      />
    );
  }
  const doubt = callback.email
    ? `链接写的是 ${mailAddress(callback.email)}，但服务没有确认这个地址。`
    : '服务没有说明这是谁的账号。';
  return (
    <ConfirmDialog
      title="用这个账号登录？"
      text="浏览器送来一个登录链接，无法确认它是从这里发起的。如果刚才不是你在登录，请忽略它：否则之后的对话和文件都会进入这个账号。"
      points={[
        address
          ? { what: '账号', of: address }
          : {
              what: '未经确认的账号',
              of: `${doubt}登录后从空白开始，不会打开本机上已有的对话和资料。`,
            },
      ]}
      action="登录此账号"
      refusal="忽略"
      onAnswer={(yes) => (yes ? onAccept() : onIgnore())}
    />
  );
}

/**
 * On success login has already made the session, so onPassword is called instead of onAccept and
 * the link's token is not stored.
 */
function PasswordQuestion({ verdict, held, onPassword, onEmpty }: SignInQuestionProps) {
  const [password, setPassword] = useState('');
  const { opens: email = '' } = verdict;
  const submit = async (): Promise<void> => {
    const { login, clearError } = useAuthStore.getState();
    if (await login(email, password.trim())) return onPassword();
    // The state is fetched anew because the one taken before the await is an old snapshot, and the
    // error is read before clearError removes it. Throwing then rejects the dialog's submit.
    const { error } = useAuthStore.getState();
    clearError();
    throw new Error(error ?? '登录失败');
  };
  return (
    <FormDialog
      title="用这个邮箱登录？"
      text={`${mailAddress(email)} 在本机用密码登录过。请输入一次密码，确认是你本人。登录后会打开它在本机的资料：${countsOf(held)}。`}
      width="narrow"
      action="确认登录"
      busyText="登录中..."
      disabled={!password.trim()}
      onSubmit={submit}
      onClose={onEmpty}
    >
      <TextField
        label="登录密码"
        type="password"
        autoComplete="current-password"
        autoFocus
        value={password}
        onChange={setPassword}
      />
    </FormDialog>
  );
}
