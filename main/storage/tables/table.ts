/** What the database needs to know of a table. Each has a file of its own with its row type, reads and writes. */
export interface Table {
  readonly name: string;
  /** Single statements that change nothing where the table and its indexes stand already. */
  readonly create: readonly string[];
  /**
   * For what no other user of the machine may read. `by row`: a further column `account` names the owner. `as a whole`:
   * the table holds what is known about the signed-in user, and is emptied and filled when another one signs in.
   */
  readonly owned?: 'by row' | 'as a whole';
}
