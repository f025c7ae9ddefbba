import type { Faults } from './faults.ts';

export interface ServiceOptions {
  /** 0 takes any free port. */
  port?: number;
}

/** What the routes share. */
export interface Service {
  options: ServiceOptions;
  faults: Faults;
}
