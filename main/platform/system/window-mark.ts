/** How the window system knows one of our windows. */
export interface WindowMark {
  title: string;
  /** The browser's process, to tell our window from another with the same title. */
  process?: number;
}
