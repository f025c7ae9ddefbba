import { beforeEach, expect, test, vi } from 'vitest';
import type {
  InferenceStatus,
  OfflineAnswer,
  SnippetPersistRequest,
} from '#bridge/records/inference.ts';
import type { DatabaseAdapter } from '../../../storage/database/database.ts';

/** A program that was just started, on the database of the test. */
async function start(db: DatabaseAdapter | null) {
  vi.resetModules();
  const { memoryPlatform } = await import('../../../platform/memory.ts');
  const { usePlatform } = await import('../../../platform/index.ts');
  const desktop = memoryPlatform();
  usePlatform(desktop.platform);
  const { setupKnowledgeCacheIPC, setupLocalInferenceIPC } = await import('../channels.ts');
  const { setInferenceDb } = await import('./store.ts');
  setupLocalInferenceIPC();
  setupKnowledgeCacheIPC();
  setInferenceDb(db);
  return {
    ask: (question: string) => desktop.call('inference:answer', question) as Promise<OfflineAnswer>,
    save: (snippet: object) => desktop.call('inference:persistSnippet', snippet),
    count: async () => ((await desktop.call('inference:status')) as InferenceStatus).snippetCount,
  };
}

const content = (word: string) => JSON.stringify({ patterns: [`${word}$`], answer: word });
const inTime = (ms: number) => new Date(Date.now() + ms).toISOString();

const snippet = (
  id: string,
  change: Partial<Record<keyof SnippetPersistRequest, unknown>> = {},
) => ({
  id,
  patterns: ['印花税.*(?:多少|税率)'],
  answer: '买卖合同按价款的万分之三贴花。',
  confidence: 0.9,
  solutionId: 'finance-tax',
  ...change,
});

let db: DatabaseAdapter;
beforeEach(async () => {
  const { memoryPlatform } = await import('../../../platform/memory.ts');
  const { usePlatform } = await import('../../../platform/index.ts');
  usePlatform(memoryPlatform().platform);
  const { getDb, initDatabase } = await import('../../../storage/database/database.ts');
  await initDatabase();
  const opened = getDb();
  if (!opened) throw new Error('no database');
  db = opened;
});

test('a stored snippet answers at once and after a restart, and is replaced under its id', async () => {
  const program = await start(db);
  expect(await program.count()).toBe(11);
  expect(await program.save(snippet('stamp'))).toEqual({ success: true });
  await program.save(snippet('stamp', { answer: '万分之三。', patterns: ['STAMP duty'] }));
  for (const running of [program, await start(db)]) {
    expect(await running.ask('What is the stamp duty?')).toMatchObject({
      text: '万分之三。',
      source: 'knowledge',
      references: ['kb_snippet_stamp'],
      suggestOnline: false,
    });
    expect(await running.count()).toBe(12);
  }
});

test('a stored pattern meets the question as it was typed', async () => {
  const program = await start(db);
  await program.save(snippet('small', { patterns: ['增值税.*小微'], confidence: 0.96 }));
  expect((await program.ask('增值税小微优惠')).references).toEqual(['kb_snippet_small']);
  expect((await program.ask('增值税税率')).references).toEqual(['vat_rate_general']);
});

test('by similarity too', async () => {
  const program = await start(db);
  await program.ask('印花税贴花');
  await program.save(snippet('stamp', { patterns: [] }));
  expect(await program.ask('买卖合同贴花')).toMatchObject({ references: ['kb_snippet_stamp'] });
});

test('only living, readable snippets of the highest priority are loaded', async () => {
  const add = db.prepare(
    'INSERT INTO cache_entries (cache_key, solution_id, content_json, priority, expires_at) VALUES (?, ?, ?, ?, ?)',
  );
  const minute = 60_000;
  add.run('kb_snippet_gone', 's', content('gone'), 1, inTime(-minute));
  add.run('kb_snippet_soon', 's', content('soon'), 1, inTime(minute));
  add.run('kb_snippet_broken', 's', '{', 1, null);
  add.run('kb_snippet_warm', 's', JSON.stringify({ _warmup: true, workflow_id: 'w' }), 1, null);
  add.run('kbXsnippetXother', 's', content('other'), 1, null);
  for (let at = 0; at < 198; at += 1) add.run(`kb_snippet_${at}`, 's', content('low'), 0.5, null);
  add.run('kb_snippet_last', 's', content('last'), 0.1, null);

  const program = await start(db);
  expect((await program.ask('soon')).references).toEqual(['kb_snippet_soon']);
  for (const word of ['gone', 'other', 'last']) {
    expect((await program.ask(word)).source).toBe('fallback');
  }
});

test('what can’t be stored changes nothing', async () => {
  for (const program of [await start(null), await start(db)]) {
    const requests = [
      snippet('a', { solutionId: undefined }),
      snippet('a', { patterns: undefined }),
      snippet('a', { answer: 5 }),
      snippet('a', { category: { toString: 1 } }),
    ];
    for (const request of requests) {
      expect(await program.save(request)).toEqual({ success: true });
    }
    expect(await program.count()).toBe(11);
  }
});

test('a pattern that is broken, fits everything or takes for ever keeps no question waiting', async () => {
  const program = await start(db);
  await program.save(snippet('broken', { patterns: ['(', '', 'x*'], answer: '—' }));
  await program.save(snippet('slow', { patterns: ['(a+)+b'], answer: '—' }));
  await program.save(snippet('stamp'));
  // Unchecked, the slow one would need years for this.
  expect((await program.ask('a'.repeat(60))).source).toBe('fallback');
  expect((await program.ask('印花税多少')).references).toEqual(['kb_snippet_stamp']);
});
