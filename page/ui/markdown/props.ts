import type { ComponentType, ReactNode } from 'react';

export type MarkdownLink = ComponentType<{ href?: string | undefined; children?: ReactNode }>;

export interface MarkdownProps {
  text: string;
  /** The text is still being written: a caret follows its last word. */
  streaming?: boolean;
  /** Draws the links, for texts with addresses of their own such as kiv://tab/tools. */
  link?: MarkdownLink;
}
