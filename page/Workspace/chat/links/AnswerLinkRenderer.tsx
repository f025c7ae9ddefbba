import type { ReactNode } from 'react';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { TextLink } from '#page/ui/actions/TextLink.tsx';
import { formFor } from '../../tools/open-calculator.ts';
import { isWebAddress, parseAppLink } from './app-link.ts';
import { AppLinkChip } from './AppLinkChip.tsx';

interface AnswerLinkProps {
  href?: string | undefined;
  children?: ReactNode;
}

/** A link in an answer: to a place in the program, to a page outside, or nothing but its text. */
export function AnswerLinkRenderer({ href = '', children }: AnswerLinkProps) {
  const link = parseAppLink(href);
  // With a "?" it offers to fill in a form, which most solutions don't have.
  const isOffer = link?.protocol === 'calc' && link.id.includes('?');
  const leadsNowhere = useSolutionStore(() => isOffer && !formFor(link.id));
  if (leadsNowhere) return null;
  if (link) return <AppLinkChip link={link}>{children}</AppLinkChip>;
  return isWebAddress(href) ? <TextLink href={href}>{children}</TextLink> : children;
}
