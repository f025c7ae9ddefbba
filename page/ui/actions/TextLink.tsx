import type { MouseEvent, ReactNode } from 'react';

/** A link to a page outside of the program: it opens in the system's browser. */
export function TextLink({ href, children }: { href: string; children: ReactNode }) {
  const open = (event: MouseEvent) => {
    if (!globalThis.zideverBridge) return;
    event.preventDefault();
    void globalThis.zideverBridge.openExternal(href);
  };
  return (
    <a
      href={href}
      target="_blank"
      rel="noopener noreferrer"
      onClick={open}
      className="rounded-small text-accent underline decoration-1 underline-offset-3 hover:text-fg"
    >
      {children}
    </a>
  );
}
