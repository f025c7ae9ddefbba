export interface AuthUser {
  name: string;
  email: string;
  role?: string;
  userId?: string | number;
  /** Only when the service limits the user to some solutions. */
  allowedSolutions?: string[];
  solutionRole?: string;
  subAccountId?: string;
}
