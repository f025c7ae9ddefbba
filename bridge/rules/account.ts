/**
 * Whose data on this machine a signed-in user has. Of what the service tells, the address comes first: not every way to
 * sign in tells the id.
 */
export function accountOf(user: unknown): string | undefined {
  if (typeof user !== 'object' || user === null || Array.isArray(user)) return undefined;
  const { account, email, userId, name } = user as Record<string, unknown>;
  const [known = '?'] = [account, email, userId, name]
    .map((value) =>
      typeof value === 'string' || typeof value === 'number' ? `${value}`.trim().toLowerCase() : '',
    )
    .filter(Boolean);
  return known;
}
