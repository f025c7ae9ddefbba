import type { Accounts } from './account.ts';
import type { Pace } from './pace.ts';
import type { Faults } from './faults.ts';
import type { Store } from './store.ts';

export interface ServiceOptions {
  /** 0, or nothing, takes any free port. */
  port?: number;
  /** Where to remember sessions and records; without it they end with the service. */
  dataDir?: string;
  /** How long an access token lasts; a week. */
  tokenSeconds?: number;
  pace?: Partial<Pace>;
  /** Answers as tersely and strangely as another's service may; changes after so many seconds. */
  strict?: number | undefined;
}

/** What the routes share. */
export interface Service {
  accounts: Accounts;
  faults: Faults;
  /** May be changed at any time; the next answer follows it. */
  pace: Pace;
  store: Store;
  strict: number | undefined;
}
