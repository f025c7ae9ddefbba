/** What the database needs to know of a table. Each has a file of its own with its row type, reads and writes. */
export interface Table {
  readonly name: string;
  /** Single statements that change nothing where the table and its indexes stand already. */
  readonly create: readonly string[];
}
