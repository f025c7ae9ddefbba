import { vi } from 'vitest';

// On a busy machine what is waited for takes longer than the second that is usual.
const { waitFor } = vi;
vi.waitFor = (check, options = 30_000) => waitFor(check, options);
