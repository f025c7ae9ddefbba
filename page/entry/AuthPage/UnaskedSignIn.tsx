import type { AuthCallbackPayload } from '#bridge/shell.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Dialog } from '#page/ui/overlays/Dialog.tsx';
import { accountOf } from './token-account.ts';

interface UnaskedSignInProps {
  callback: AuthCallbackPayload;
  onAccept: () => void;
  onIgnore: () => void;
}

export function UnaskedSignIn({ callback, onAccept, onIgnore }: UnaskedSignInProps) {
  const account = accountOf(callback.token);
  return (
    <Dialog
      title="用这个账号登录？"
      text="浏览器送来一个登录链接，无法确认它是从这里发起的。如果刚才不是你在登录，请忽略它：否则之后的对话和文件都会进入这个账号。"
      width="narrow"
      onClose={onIgnore}
      actions={
        <>
          <Button onClick={onIgnore}>忽略</Button>
          <Button look="primary" onClick={onAccept}>
            登录此账号
          </Button>
        </>
      }
    >
      <p className="font-strong wrap-anywhere">
        {account ?? (callback.email || '链接里没有邮箱地址')}
      </p>
      {!account && callback.email && (
        <p className="mt-1 text-warn">这个地址是链接自己写的，未经确认。</p>
      )}
    </Dialog>
  );
}
