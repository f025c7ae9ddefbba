/** What the database needs to know of a table. Each has a file of its own with its row type, reads and writes. */
export interface Table {
  readonly name: string;
  /** Single statements that change nothing where the table and its indexes stand already. */
  readonly create: readonly string[];
  /** No other user of the machine may read its rows: a further column `account` says whose they are. */
  readonly owned?: true;
  /**
   * For a table of what is known about the signed-in user, which is emptied and filled when another one signs in: the
   * columns that say what a row is about.
   */
  readonly memory?: readonly string[];
}
