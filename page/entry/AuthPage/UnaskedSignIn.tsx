import type { AuthCallbackPayload } from '#bridge/shell.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Dialog } from '#page/ui/overlays/Dialog.tsx';

interface UnaskedSignInProps {
  callback: AuthCallbackPayload;
  onAccept: () => void;
  onIgnore: () => void;
}

export function UnaskedSignIn({ callback, onAccept, onIgnore }: UnaskedSignInProps) {
  return (
    <Dialog
      title="用这个账号登录？"
      text="浏览器送来一个登录链接，但它不是从这里发起的。如果刚才不是你在登录，请忽略它：否则之后的对话和文件都会进入这个账号。"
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
      <p className="font-strong wrap-anywhere">{callback.email || '链接里没有邮箱地址'}</p>
    </Dialog>
  );
}
