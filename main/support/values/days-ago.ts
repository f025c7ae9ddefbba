/**
 * Counts steps of exactly 24 hours: across a clock change the local time shifts.
 */
export const daysAgo = (days: number): Date => new Date(Date.now() - days * 86_400_000);
