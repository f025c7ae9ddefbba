import type { TestProject } from 'vitest/node';
import { startService } from '../local-service/server.ts';

/** One local service for all tests of the page, which know nothing of it but its address. */
export default async function setUp(project: TestProject): Promise<() => Promise<void>> {
  const service = await startService({ pace: { chunksPerSecond: 5000 } });
  project.provide('serviceOrigin', service.origin);
  return () => service.close();
}
