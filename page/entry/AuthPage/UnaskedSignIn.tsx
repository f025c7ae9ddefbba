/*
 * Asks whether to enter the account of a browser link that cannot be tied to a press here. Yes and
 * no go straight to the two callbacks.
 */
import type { AuthCallbackPayload } from '#bridge/shell.ts';
import { mailAddress } from '#page/ui/format/index.ts';
import { ConfirmDialog } from '#page/ui/overlays/ask-to-confirm.tsx';
import { accountIn } from './token-account.ts';

interface UnaskedSignInProps {
  callback: AuthCallbackPayload;
  onAccept: () => void;
  onIgnore: () => void;
}

export function UnaskedSignIn({ callback, onAccept, onIgnore }: UnaskedSignInProps) {
  // Only an address from the token is shown as the account; the link's own callback.email appears
  // merely as a claim inside the warning.
  const { email } = accountIn(callback.token);
  const claimed = callback.email ? `链接写的是 ${callback.email}，` : '';
  return (
    <ConfirmDialog
      title="用这个账号登录？"
      text="浏览器送来一个登录链接，无法确认它是从这里发起的。如果刚才不是你在登录，请忽略它：否则之后的对话和文件都会进入这个账号。"
      points={[
        email
          ? { what: '账号', of: mailAddress(email) }
          : {
              what: '未经确认的账号',
              of: `${claimed}但服务没有确认这个地址。登录后从空白开始，不会打开本机上已有的对话和资料。`,
            },
      ]}
      action="登录此账号"
      refusal="忽略"
      onAnswer={(yes) => (yes ? onAccept() : onIgnore())}
    />
  );
}
