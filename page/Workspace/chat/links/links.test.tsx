/*
 * Mounts links as they stand in an answer, presses them and reads the navigation and form stores
 * to see where they led. The link's address decides everything: a place in the program changes a
 * store, an offer of a form that the solution lacks disappears, and an address that is neither the
 * program's nor a web page leaves bare text. The form stores aren't reset before each test, so a
 * test that depends on an empty or a filled form sets that up itself.
 */
import { beforeEach, expect, test } from 'vitest';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { mount, press, shown } from '#page/testing/mount.tsx';
import { WorkspaceNavStore } from '#page/Workspace/shared/navigation/nav-store.ts';
import { changeForm, enter, useToolForms } from '#page/Workspace/tools/forms.ts';
import { ChatMessageStore } from '../stores/message-store.ts';
import { AnswerLinkRenderer } from './AnswerLinkRenderer.tsx';

/**
 * Read anew at each call, because getState returns a snapshot that later presses don't change.
 */
const nav = () => WorkspaceNavStore.getState();

beforeEach(async () => {
  // A pending workflow or scenario from the case before could otherwise satisfy the next one.
  nav().clearIntents();
  useSolutionStore.setState({ solutionId: 'law-firm' });
  // The question is longer than the 300 characters that a workflow takes along, so that the cut
  // can be seen.
  ChatMessageStore.setState({
    messages: [
      { id: '1', role: 'user', content: '问'.repeat(400) },
      { id: '2', role: 'assistant', content: '答' },
    ],
  });
});

// Only the first slash after the kind separates it from the id, so "a/b" arrives whole.
test.each([
  ['kiv://workflow/a/b', { activeTab: 'workflows', pendingWorkflowId: 'a/b' }],
  ['kiv://scenario/urgent', { activeTab: 'workflows', pendingScenarioId: 'urgent' }],
  ['kiv://tab/contracts', { activeTab: 'contracts' }],
  ['kiv://calc/iit', { activeTab: 'tools' }],
])('%s leads there', async (href, there) => {
  await mount(<AnswerLinkRenderer href={href}>去</AnswerLinkRenderer>);
  await press('去');
  expect(nav()).toMatchObject(there);
});

const FORMER_RESULT = { success: true, data: {}, source: 'local', durationMs: 1 } as const;
const COMPENSATION = 'calc_labor_compensation?monthly_salary=8000';
// One entry that the form can't take leaves all of it unfilled, even the salary that would fit.
// Where all fit, 8000 arrives as a number, the date stays text and "%2B" is read as a plus.
test.each([
  [`${COMPENSATION}&yearly=1`, 'compensation', undefined],
  [`${COMPENSATION}&dismissal_type=expiry_not_renew`, 'compensation', undefined],
  [
    `${COMPENSATION}&dismissal_type=N%2B1`,
    'compensation',
    { monthly_salary: 8000, dismissal_type: 'N+1' },
  ],
  ['calc_statute?start_date=2026-03-01', 'statute-check', { start_date: '2026-03-01' }],
])(
  'a form is filled in with what was understood, if it asks for all of it: %s',
  async (told, form, entered) => {
    await mount(<AnswerLinkRenderer href={`kiv://calc/${told}`}>去</AnswerLinkRenderer>);
    await press('去');
    expect(useToolForms.getState().forms[form]?.entered).toEqual(entered);
  },
);

test('a form begins anew with what is told, but what was added since stays', async () => {
  useToolForms.setState({ forms: {}, begunBy: {} });
  const former = { monthly_salary: 20_000, work_years: 9, average: 7000 };
  const forms = () => useToolForms.getState().forms;
  // The form asks for no yearly wage: it can't be filled in with that.
  for (const [told, begins] of [
    ['monthly_salary=8000', { monthly_salary: 8000 }],
    ['yearly=300000', undefined],
  ] as const) {
    // Old entries and an old result are put in before each link, so that anything left over from
    // them would show.
    changeForm('compensation', { entered: former, result: FORMER_RESULT });
    const href = `kiv://calc/calc_labor_compensation?${told}`;
    await mount(<AnswerLinkRenderer href={href}>{told}</AnswerLinkRenderer>);
    await press(told);
    // With entries that fit, the form holds just those; with the yearly wage it is gone
    // altogether, since begins is undefined.
    expect(forms()['compensation']).toEqual(begins && { entered: begins, missing: [] });
    enter('compensation', 'work_years', 3);
    // No message contains this link, so the chip reports the same place, index -1, at both
    // presses. The second one therefore counts as the same answer and keeps the three years
    // entered in between.
    await press(told);
    expect(forms()['compensation']?.entered).toEqual({ ...begins, work_years: 3 });
  }
});

test('for each answer that tells nothing the form begins anew; a link without "?" leaves it alone', async () => {
  const link = (id: string) => (
    <AnswerLinkRenderer href={`kiv://calc/${id}`}>{id}</AnswerLinkRenderer>
  );
  const amount = () => useToolForms.getState().forms['litigation-fee']?.entered['amount'];
  enter('litigation-fee', 'amount', 120_000);
  await mount(link('calc_litigation_fee'));
  await press('calc_litigation_fee');
  expect(amount()).toBe(120_000);
  await mount(link('calc_litigation_fee?'));
  // The link is the same for both clients, but each new message moves its last place in the
  // conversation: to index 2 for the first and 3 for the second, after the two messages set up
  // beforehand. The first press then empties the form, and the second press on the same answer
  // keeps the 3,000,000.
  for (const client of ['甲', '乙']) {
    const content = `${client}：[打开计算器](kiv://calc/calc_litigation_fee?)`;
    ChatMessageStore.getState().addMessage({ role: 'assistant', content });
    await press('calc_litigation_fee?');
    expect(amount()).toBeUndefined();
    enter('litigation-fee', 'amount', 3_000_000);
    await press('calc_litigation_fee?');
    expect(amount()).toBe(3_000_000);
  }
});

// Only an id with "?" is an offer that can vanish: "calc_iit?" reads as nothing in a solution
// without that form, while "calc_iit" keeps its text. The same offer can stand in one solution and
// vanish in another.
test.each([
  ['law-firm', 'calc_litigation_fee?amount=5', '去'],
  ['law-firm', 'calc_iit?', ''],
  ['law-firm', 'calc_iit', '去'],
  ['oem-manufacturing', 'calc_litigation_fee?', ''],
])('in %s the offer of the form %s reads %j', async (solutionId, id, text) => {
  useSolutionStore.setState({ solutionId });
  await mount(<AnswerLinkRenderer href={`kiv://calc/${id}`}>去</AnswerLinkRenderer>);
  expect(shown()).toBe(text);
});

test('a workflow starts with the question it came from', async () => {
  await mount(<AnswerLinkRenderer href="kiv://workflow/review">去</AnswerLinkRenderer>);
  await press('去');
  expect(nav().pendingWorkflowContext).toBe('问'.repeat(300));
});

// Refused in turn for an empty id, a missing id, an unknown kind, a name that objects merely
// inherit, capitals in the scheme, and schemes other than http and https.
test.each([
  'kiv://workflow/',
  'kiv://tab',
  'kiv://shell/rm',
  'kiv://toString/x',
  'KIV://tab/tools',
  'javascript:alert(1)',
  'file:///etc/passwd',
  'httpx://a.example',
  '',
])('%j is only text', async (href) => {
  await mount(<AnswerLinkRenderer href={href}>甲</AnswerLinkRenderer>);
  expect(shown()).toBe('甲');
  expect(document.querySelector('a, button')).toBeNull();
});
