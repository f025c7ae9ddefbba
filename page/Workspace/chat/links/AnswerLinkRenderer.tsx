import type { ReactNode } from 'react';
import { TextLink } from '#page/ui/actions/TextLink.tsx';
import { isWebAddress, parseAppLink } from './app-link.ts';
import { AppLinkChip } from './AppLinkChip.tsx';

interface AnswerLinkProps {
  href?: string | undefined;
  children?: ReactNode;
}

/** A link in an answer: to a place in the program, to a page outside, or nothing but its text. */
export function AnswerLinkRenderer({ href = '', children }: AnswerLinkProps) {
  const link = parseAppLink(href);
  if (link) return <AppLinkChip link={link}>{children}</AppLinkChip>;
  return isWebAddress(href) ? <TextLink href={href}>{children}</TextLink> : children;
}
