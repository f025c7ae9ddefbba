/*
 * Shows one of three views of the optional referral code: a text field, the stored code with a
 * button to clear it, or a button that opens the field. The code itself lives in the auth store,
 * where the sign-in screen also puts a code from a link.
 */
import { X } from 'lucide-react';
import { useState } from 'react';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';

/** A friend's code: typed here, or brought by a link and then shown as it came. */
export function ReferralCode() {
  const { referralCode, setReferralCode } = useAuthStore();
  const [typing, setTyping] = useState(false);

  // Comes before the check for a stored code: the first letter typed is stored at once, and would
  // otherwise swap the field for the plain text.
  if (typing) {
    return (
      <TextField
        label="分享码（可选）"
        placeholder="输入朋友分享的推荐码"
        autoFocus
        value={referralCode}
        onChange={(code) => setReferralCode(code.trim())}
      />
    );
  }
  if (referralCode) {
    return (
      <p className="flex min-w-0 items-center gap-1 text-caption text-muted">
        <span className="truncate">分享码：{referralCode}</span>
        <IconButton icon={X} label="清除分享码" size="small" onClick={() => setReferralCode('')} />
      </p>
    );
  }
  return (
    <div className="-ml-2">
      <Button look="quiet" size="small" onClick={() => setTyping(true)}>
        有分享码？
      </Button>
    </div>
  );
}
