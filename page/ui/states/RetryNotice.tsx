import type { ReactNode } from 'react';
import { Button } from '../actions/Button.tsx';
import type { Tone } from '../look/tone.ts';
import { Notice } from './Notice.tsx';

interface RetryNoticeProps {
  tone?: Tone;
  busy?: boolean;
  onRetry: () => void;
  children: ReactNode;
}

/** Stands above what did load. Where nothing did, `ErrorState` takes its place. */
export const RetryNotice = ({ tone = 'warn', busy, onRetry, children }: RetryNoticeProps) => (
  <Notice
    tone={tone}
    action={
      <Button size="small" look="quiet" busy={busy ?? false} onClick={onRetry}>
        重试
      </Button>
    }
  >
    {children}
  </Notice>
);
