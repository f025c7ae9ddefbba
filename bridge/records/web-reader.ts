export interface WebReadRequest {
  url: string;
  /** CSS selector of the elements whose text is wanted; its first match is the root for links and tables. */
  selector?: string;
  /** CSS selector of an element to wait for once the page has loaded. */
  waitFor?: string;
  /** Milliseconds for loading, and again for `waitFor`. */
  timeout?: number;
  /** Reads with the cookie store that is kept for sites with a sign-in. Only known sites get it. */
  useMainSession?: boolean;
  extractLinks?: boolean;
  extractTables?: boolean;
  /** Never run. */
  customScript?: string;
}

export interface WebPageContent {
  title: string;
  text: string;
  links?: { text: string; href: string }[];
  /** Each a list of rows, by column name. */
  tables?: Record<string, string>[][];
}

export type WebReadResult =
  | ({ success: true; url: string; loadTimeMs: number } & WebPageContent)
  | { success: false; url: string; error: string; loadTimeMs?: number };

export interface PresetSourceInfo {
  key: string;
  urls: string[];
}

export interface ChangeRule {
  url: string;
  selector?: string;
  /** The `newHash` of the check before. */
  lastHash?: string;
}

export interface ChangeCheckResult {
  changed: boolean;
  newHash: string;
  /** Empty when the page could not be read. */
  text: string;
}
