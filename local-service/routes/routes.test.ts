/*
 * Starts one real service and tests its routes over HTTP and WebSocket. The service, its records
 * and the current token are shared by the tests, so what one test changes is seen by those after
 * it. The helpers call, get and post send requests as the current account unless another token is
 * given. Where waiting would take too long, a test reaches into the service's own records.
 */
import { once } from 'node:events';
import { strFromU8, unzipSync } from 'fflate';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { WebSocket } from 'ws';
import { toPdf } from '../design/paint.ts';
import { layOut } from '../design/layout.ts';
import { graph } from '../scenes/data/graph.ts';
import { startService, type RunningService } from '../server.ts';
import { advance, type Run } from '../workflow/runs.ts';
import { allRoutes } from './index.ts';

let service: RunningService;
/**
 * The account that requests use by default. The test of notices replaces it, and later tests go on
 * as that reader.
 */
let token: string;
beforeAll(async () => {
  service = await startService();
  token = signIn('demo@kiv.example');
});
afterAll(() => service.close());

const signIn = (email: string) => service.accounts.signIn(email, 'secret').access_token;

/**
 * The default for the token is read at each call, so it follows a change of account. A form is
 * passed on untouched, because fetch must write its multipart boundary itself; other bodies become
 * JSON.
 */
const call = (method: string, path: string, body?: object, as = token) =>
  fetch(service.origin + path, {
    method,
    headers: { Authorization: `Bearer ${as}` },
    ...(body && { body: body instanceof FormData ? body : JSON.stringify(body) }),
  });
/**
 * Reads the JSON without looking at the status; tests that care about the status use call.
 */
const get = async <T>(path: string, as?: string) =>
  (await call('GET', path, undefined, as)).json() as T;
const post = async <T>(path: string, body: object = {}) =>
  (await call('POST', path, body)).json() as T;

// Walks through the whole table of routes, so a new address is tested without being added here.
// One that is open to strangers must be listed below or match the pattern of exceptions.
test('no address fails by itself, and only a few are open to everybody', async () => {
  const open: string[] = [];
  for (const address of Object.keys(allRoutes)) {
    const [method = '', pattern = ''] = address.split(' ');
    // The kind is filled in first, as it needs a value that exists; the other placeholders get the
    // id of a solution. An unknown id may give 404, which is still no failure of the server.
    const path = pattern.replaceAll('{kind}', 'legal').replace(/\{\w+\}/g, 'law-firm');
    const body = method === 'GET' ? undefined : {};
    const { status } = await call(method, path, body);
    expect(status, address).toBeLessThan(500);
    // A token that belongs to nobody. Anything but 401 means that the address answers without an
    // account.
    const stranger = await call(method, path, body, 'nobody');
    if (stranger.status !== 401) open.push(address);
  }
  // The order counts too: it is the order in which the routes stand in the table.
  expect(
    open.filter((address) => !/\/~|\/users\/|\/user\/|deepmind|\/export$/.test(address)),
  ).toEqual([
    'GET /api/health',
    'GET /api/v1/auth/oauth/google',
    'GET /terms',
    'GET /privacy',
    'GET /admin/solutions',
    'GET /developer/kb-studio/{id}/edit',
  ]);
});

test('a sentence about a business finds its solution', async () => {
  // Each sentence stands with the solution that must come first; undefined means that nothing may
  // be recommended.
  const cases = [
    ['我是劳务派遣公司', 'labor-dispatch'],
    ['我是律师事务所', 'law-firm'],
    ['我需要记账报税', 'finance-tax-service'],
    ['我做电商', 'ecommerce-brand-service'],
    ['我是中小企业老板', 'smb-operations'],
    ['我做保险', 'insurance-operations'],
    ['我做工程造价', 'construction-cost'],
    ['我做投资分析', 'investment-research'],
    ['我要出国留学', 'study-abroad-consulting'],
    ['我是香港会计师事务所', 'hk-finance-tax'],
    ['今天天气不错', undefined],
  ];
  for (const [query, id] of cases) {
    const { recommendations } = await post<{
      recommendations: { id: string; confidence: number }[];
    }>('/api/v1/solutions/intake', { query, limit: 3 });
    // Comparing the sentence along with the id makes a failure show which sentence it was.
    expect([query, recommendations[0]?.id]).toEqual([query, id]);
    expect(recommendations.every(({ confidence }) => confidence > 0 && confidence <= 1)).toBe(true);
  }
});

test('solutions, their members and snapshots depend on who asks and what they have', async () => {
  interface List {
    solutions: { id: string; status: string }[];
  }
  expect((await get<List>('/api/v1/solutions')).solutions).toHaveLength(24);
  // This account sees one solution fewer, and two of those it sees are not available.
  const preview = await get<List>('/api/v1/solutions', signIn('preview@kiv.example'));
  expect(preview.solutions).toHaveLength(23);
  expect(preview.solutions.filter(({ status }) => status !== 'available')).toHaveLength(2);

  const members = '/admin/api/admin/solutions/law-firm/users?limit=50';
  // The same address refuses the ordinary account and answers the administrator.
  expect((await call('GET', members)).status).toBe(403);
  expect(await get(members, signIn('admin@kiv.example'))).toMatchObject({ success: true });

  const address = '/api/v1/config-snapshot/law-firm';
  // Version 0 is older than any snapshot, so the answer carries the present version. Asking again
  // with that version must bring back the status and version alone, without the content.
  const { version } = await get<{ version: number }>(`${address}?since_version=0`);
  expect(await get(`${address}?since_version=${version}`)).toEqual({
    status: 'up_to_date',
    version,
  });
});

/**
 * Without a token it counts for the current account.
 */
async function unread(as?: string) {
  const path = '/api/v1/account/notifications?limit=30';
  const { notifications } = await get<{ notifications: { is_read: boolean }[] }>(path, as);
  return notifications.filter(({ is_read }) => !is_read).length;
}

test('notices stay read, for the one who read them', async () => {
  // A fresh account, so that no earlier test has read its notices.
  token = signIn('reader@firm.example');
  const before = await unread();
  await post('/api/v1/account/notifications/notice-1/read');
  // Relies on notice-1 being unread at the start; otherwise the count would not drop by one.
  expect(await unread()).toBe(before - 1);
  await post('/api/v1/account/notifications/mark-all-read');
  // The other account still has the number that the reader began with, which shows that reading is
  // recorded for each account.
  expect([await unread(), await unread(signIn('other@firm.example'))]).toEqual([0, before]);
});

test('the knowledge graph holds together', async () => {
  const ids = new Set(graph.nodes.map(({ id }) => id));
  for (const { source, target } of graph.edges)
    expect(ids.has(source) && ids.has(target)).toBe(true);
  // No industry is smaller than 5 or cut by the limit, so the sizes add up to the number of nodes.
  const { communities } = await get<{ communities: { id: number; size: number }[] }>(
    '/api/graph/communities?min_size=5&limit=100',
  );
  expect(communities.reduce((sum, { size }) => sum + size, 0)).toBe(graph.nodes.length);

  const { results } = await get<{ results: { id: string; degree: number }[] }>(
    `/api/graph/search?q=${encodeURIComponent('示例锂')}&limit=30`,
  );
  const [found] = results;
  const near = await get<{ nodes: object[]; edges: object[] }>(
    `/api/graph/neighbors/${encodeURIComponent(found!.id)}?depth=1&limit=50`,
  );
  // The degree counted while the graph was built must match the edges found by the request. The
  // nodes match as well, because each edge of this company leads to a different neighbour.
  expect(near.edges).toHaveLength(found!.degree);
  expect(near.nodes).toHaveLength(found!.degree);
});

const bases = async () => {
  const path = '/admin/knowledge/list?agent_id=legal&page_size=20';
  const list = await get<{ knowledge_bases: { id: string; document_count: number }[] }>(path);
  return list.knowledge_bases;
};

test('documents are read: text of any usual coding, PDF, pictures by example', async () => {
  // Returns the status next to the fields of the answer, so one helper serves both accepted and
  // refused files.
  const upload = async (name: string, content: Uint8Array<ArrayBuffer> | string) => {
    const form = new FormData();
    form.append('file', new File([content], name));
    form.append('auto_recognize', 'true');
    const answer = await call('POST', '/api/legal/documents/upload', form);
    const read = (await answer.json()) as { recognized_text: string; document_type: string };
    return { status: answer.status, ...read };
  };
  // These bytes are not valid UTF-8, as 0xba can not begin a character there, so the right text
  // appears only if another coding is tried.
  const gbk = Uint8Array.from([0xba, 0xcf, 0xcd, 0xac]);
  expect(await upload('a.txt', gbk)).toMatchObject({
    recognized_text: '合同',
    document_type: '合同',
  });
  // A round trip: the service's own painter makes the PDF, and the upload must find the sentence
  // in it again.
  const pdf = toPdf(layOut('# 付款条款\n\n甲方应在 30 日内付款。'), 'light', 'x');
  expect((await upload('b.pdf', new Uint8Array(pdf))).recognized_text).toContain(
    '甲方应在 30 日内付款。',
  );
  // The content is no picture at all; the example text comes back all the same.
  expect((await upload('票据.jpg', 'x')).recognized_text).toContain('演示识别结果');
  // A type that is accepted with content that can not be read gives 422, whereas a type that is
  // not accepted gives 415.
  expect((await upload('c.pdf', 'no pdf')).status).toBe(422);
  expect((await upload('d.exe', 'x')).status).toBe(415);

  // Compares with the count before the upload, so uploads made earlier do no harm.
  const [base] = await bases();
  const form = new FormData();
  form.append('file', new File(['x'], '办法.md'));
  expect((await call('POST', `/admin/knowledge/upload/${base!.id}`, form)).ok).toBe(true);
  expect((await bases())[0]!.document_count).toBe(base!.document_count + 1);
});

test('Markdown becomes files of each kind; what can not be made is said in plain words', async () => {
  // The angle brackets and the ampersand test the escaping, and the forty points force the first
  // part onto several slides.
  const markdown = `---\ntitle: 季度 <报告> & 展望\n---\n# 一\n\n${'- 一条要点\n'.repeat(40)}\n---\n# 二\n\n| a | b |\n|---|---|\n| 1 | 2 |`;
  const generate = (more: object) => call('POST', '/api/design/generate', { markdown, ...more });
  const starts: Record<string, string> = { png: '\x89PNG', pdf: '%PDF', pptx: 'PK', svg: '<svg' };
  for (const [format, start] of Object.entries(starts)) {
    // Page 0 alone is asked for, which also suits the formats that hold a single picture.
    const bytes = Buffer.from(await (await generate({ format, page: 0 })).arrayBuffer());
    expect(bytes.subarray(0, start.length).toString('latin1')).toBe(start);
  }
  // Page 99 does not exist, and the refusal must be a plain sentence with the number of pages, not
  // JSON.
  const refused = await generate({ format: 'pdf', page: 99 });
  expect([refused.status, await refused.text()]).toEqual([
    422,
    expect.stringMatching(/^只有 \d+ 页$/),
  ]);

  // PowerPoint refuses a file with a part that is missing or not declared.
  const parts = unzipSync(new Uint8Array(await (await generate({ format: 'pptx' })).arrayBuffer()));
  const types = strFromU8(parts['[Content_Types].xml']!);
  const declared = [...types.matchAll(/PartName="\/([^"]+)"/g)].map(([, name]) => name!);
  // Relationship files and the list of types itself are not declared by name, so they are left out
  // before the comparison.
  const content = Object.keys(parts).filter((name) => !/\.rels$|Types/.test(name));
  // Sorted and compared as a whole, this catches both a declared part that is missing and a part
  // that nobody declared.
  expect(declared.toSorted()).toEqual(content.toSorted());
  expect(declared.filter((name) => name.startsWith('ppt/slides/')).length).toBeGreaterThan(3);
  for (const [name, bytes] of Object.entries(parts).filter(([path]) => path.endsWith('.rels'))) {
    // Targets are relative to the part, which lies one folder above its _rels folder; hence the
    // extra ../ below. From ppt/slides/_rels/slide1.xml.rels, the target ../slideLayouts/a.xml
    // resolves to ppt/slideLayouts/a.xml. The host only serves to let URL do the arithmetic.
    const folder = new URL(`http://x/${name}`);
    for (const [, target] of strFromU8(bytes).matchAll(/Target="([^"]+)"/g)) {
      expect(parts, name).toHaveProperty([new URL(`../${target}`, folder).pathname.slice(1)]);
    }
  }
  // The title must be on the first slide in escaped form; raw brackets would break the XML.
  expect(strFromU8(parts['ppt/slides/slide1.xml']!)).toContain('季度 &lt;报告&gt; &amp; 展望');
});

test('a workflow from the chat runs, waits for a person, and ends when they agree', async () => {
  // Filled by the socket while the test goes on with its requests.
  const events: { type: string; data: { instance_id: string } }[] = [];
  const socket = new WebSocket(
    `${service.origin.replace('http', 'ws')}/ws/legal/events?token=${token}`,
  );
  // Attached before the socket opens, so no early message is lost.
  socket.on('message', (data: Buffer) =>
    events.push(JSON.parse(data.toString()) as (typeof events)[0]),
  );
  // The workflow may start only after this, or its first events could pass before anybody listens.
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
  // A new instance is a draft and does nothing until it is started.
  const made = await post<Instance>(`${prefix}/instances`, { workflow_name: '起草函件', steps });
  const path = `${prefix}/instances/${made.instance_id}`;
  expect([made.status, (await post<Instance>(`${path}/start`)).status]).toEqual([
    'draft',
    'running',
  ]);

  // Time passes faster in the record than on the clock.
  const run = service.shelf.of<Run>('runs')[made.instance_id]!;
  // Works on the run object inside the service, not on a copy from an answer. Ten seconds ahead is
  // enough to finish the first step, and the run then stops at the second, which needs a person.
  advance(run, Date.now() + 10_000);
  const waiting = await get<Instance>(path);
  expect(waiting.steps.map(({ status }) => status)).toEqual(['completed', 'awaiting_approval']);
  // The run must also turn up in the list of open approvals. Others may be there too, so the test
  // asks only that it is contained.
  const { pending } = await get<{ pending: { instance_id: string }[] }>(
    `${prefix}/approvals/pending`,
  );
  expect(pending.map(({ instance_id }) => instance_id)).toContain(made.instance_id);

  // Events arrive on their own time, so the test polls for them instead of checking once.
  await expect.poll(() => events.map(({ type }) => type)).toContain('workflow.approval_requested');
  expect((await call('POST', `${path}/steps/check/approve`, { approved: true })).ok).toBe(true);
  // The step is no longer waiting, so a second approval is a conflict and must not be counted
  // again.
  expect((await call('POST', `${path}/steps/check/approve`, { approved: true })).status).toBe(409);
  expect((await get<Instance>(path)).status).toBe('completed');
  await expect.poll(() => events.map(({ type }) => type)).toContain('workflow.approval_resolved');
  socket.close();

  // Fetched without the Authorization header, unlike the other requests. A size above 100 bytes
  // rules out an empty file.
  for (const format of ['html', 'markdown', 'pdf', 'excel', 'zip']) {
    const file = await fetch(`${service.origin}${path}/export?format=${format}`);
    expect([format, file.status, (await file.arrayBuffer()).byteLength > 100]).toEqual([
      format,
      200,
      true,
    ]);
  }
});
