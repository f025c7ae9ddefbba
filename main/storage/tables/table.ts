/** What the database needs to know of a table. Each has a file of its own with its row type, reads and writes. */
export interface Table {
  readonly name: string;
  /** The table, then its indexes: single statements that change nothing where these stand already. */
  readonly create: readonly string[];
  /**
   * Columns that came after a release, such as `due_by TEXT`. Users' databases have the table without them, so they stand
   * here and not in `create`. None may be NOT NULL without a default, and no default may be calculated.
   */
  readonly later?: readonly string[];
  /** No other user of the machine may read its rows: a further column `account` says whose they are. */
  readonly owned?: true;
  /** The service has newer rows, and some here wait to be sent to it: a restore only adds what is missing. */
  readonly synced?: true;
  /** A column whose text only grows: of two databases, the one with the longer text has the newer row. */
  readonly grows?: string;
  /** Its rows belong to those of another table, which name them in `by`, and go with them. */
  readonly partOf?: { readonly table: string; readonly by: string };
  /**
   * For a table of what is known about the signed-in user, which is emptied and filled when another one signs in: the
   * columns that say what a row is about.
   */
  readonly memory?: readonly string[];
}
