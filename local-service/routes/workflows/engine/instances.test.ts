/*
 * Follows one workflow through its whole life over HTTP and a socket: made, started, stopped at a
 * person's check, approved and exported. A socket opened at the start collects the events, which
 * are compared with the state that the requests return. The steps build on each other, so their
 * order matters.
 */
import { once } from 'node:events';
import { expect, test } from 'vitest';
import { WebSocket } from 'ws';
import { testService } from '#local-service/core/testing.ts';
import { advance, type Run } from './run.ts';

const signIn = testService();

test('a workflow from the chat runs, waits for a person, and ends when they agree', async () => {
  const { service, token, call, get, post } = signIn();
  const events: { type: string; data: { instance_id: string } }[] = [];
  // Replacing http by ws also turns https into wss. The token goes in the query, where the socket
  // route reads it.
  const socket = new WebSocket(
    `${service.origin.replace('http', 'ws')}/ws/legal/events?token=${token}`,
  );
  socket.on('message', (data: Buffer) =>
    events.push(JSON.parse(data.toString()) as (typeof events)[0]),
  );
  await once(socket, 'open');

  interface Instance {
    instance_id: string;
    status: string;
    steps: { id: string; status: string }[];
  }
  const prefix = '/api/legal/workflow-os';
  const steps = [
    { id: 'draft', name: '起草' },
    { id: 'check', name: '律师复核' },
  ];
  const made = await post<Instance>(`${prefix}/instances`, { workflow_name: '起草函件', steps });
  const path = `${prefix}/instances/${made.instance_id}`;
  // Making a run does not start it: it stays a draft until the start request.
  expect([made.status, (await post<Instance>(`${path}/start`)).status]).toEqual([
    'draft',
    'running',
  ]);

  // A second sign-in is another account, and it gets 404 as if the run did not exist.
  expect((await signIn().call('GET', path)).status).toBe(404);

  // Time passes faster in the record than on the clock.
  const run = service.store.of<Run>('runs')[made.instance_id]!;
  // Moves the stored run ten seconds ahead, enough to finish the first step; the second one then
  // waits for a person.
  advance(run, Date.now() + 10_000);
  const waiting = await get<Instance>(path);
  expect(waiting.steps.map(({ status }) => status)).toEqual(['completed', 'awaiting_approval']);
  const { pending } = await get<{ pending: { instance_id: string }[] }>(
    `${prefix}/approvals/pending`,
  );
  expect(pending.map(({ instance_id }) => instance_id)).toContain(made.instance_id);

  // The socket looks for changes at intervals, so the event has to be polled for. Approving before
  // it has arrived could let the waiting state pass unseen between two looks.
  await expect.poll(() => events.map(({ type }) => type)).toContain('workflow.approval_requested');
  expect((await call('POST', `${path}/steps/check/approve`, { approved: true })).ok).toBe(true);
  // The step no longer waits, so the same approval again is a conflict.
  expect((await call('POST', `${path}/steps/check/approve`, { approved: true })).status).toBe(409);
  expect((await get<Instance>(path)).status).toBe('completed');
  await expect.poll(() => events.map(({ type }) => type)).toContain('workflow.approval_resolved');
  socket.close();

  expect((await fetch(`${service.origin}${path}/export`)).status, 'without a token').toBe(401);
  for (const format of ['html', 'markdown', 'pdf', 'excel', 'zip']) {
    const file = await call('GET', `${path}/export?format=${format}`);
    // The format is part of the comparison so that a failure names it; 100 bytes only rule out
    // empty files.
    expect([format, file.status, (await file.arrayBuffer()).byteLength > 100]).toEqual([
      format,
      200,
      true,
    ]);
  }
});
