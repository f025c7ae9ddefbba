export interface AuthUser {
  name: string;
  email: string;
  role?: string;
  /** The service's own; nothing that was made here may stand in its place. */
  userId?: string | number;
  /** Whose data open here, where nobody has confirmed an address. It never leaves this machine. */
  account?: string;
  /** Only when the service limits the user to some solutions. */
  allowedSolutions?: string[];
  solutionRole?: string;
  subAccountId?: string;
}
