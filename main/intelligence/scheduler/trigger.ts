/** What starts a job's runs: a cron task, a timer or a folder watcher. */
export interface Trigger {
  /** Where it takes a moment until nothing is missed. */
  ready?: Promise<void>;
  stop: () => void | Promise<void>;
}
