import type { MouseEvent, ReactNode } from 'react';
import { openOutside } from '#page/service/open-outside.ts';

interface TextLinkProps {
  href: string;
  /** It stands by itself, so that its colour is enough to tell it. */
  alone?: boolean;
  children: ReactNode;
}

/** A link to a page outside of the program: it opens in the system's browser. */
export function TextLink({ href, alone = false, children }: TextLinkProps) {
  const open = (event: MouseEvent) => {
    if (!globalThis.zideverBridge) return;
    event.preventDefault();
    void openOutside(href);
  };
  return (
    <a
      href={href}
      target="_blank"
      rel="noopener noreferrer"
      onClick={open}
      className={`rounded-small text-accent decoration-1 underline-offset-3 hover:text-fg ${alone ? '' : 'underline'}`}
    >
      {children}
    </a>
  );
}
