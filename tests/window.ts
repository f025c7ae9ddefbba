/** Drives the real window. */
export const later = true;
