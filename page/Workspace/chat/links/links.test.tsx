import { beforeEach, expect, test } from 'vitest';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { mount, press, shown } from '#page/testing/mount.tsx';
import { WorkspaceNavStore } from '#page/Workspace/shared/navigation/nav-store.ts';
import { useToolForms } from '#page/Workspace/tools/forms.ts';
import { ChatMessageStore } from '../stores/message-store.ts';
import { AnswerLinkRenderer } from './AnswerLinkRenderer.tsx';

const nav = () => WorkspaceNavStore.getState();

beforeEach(async () => {
  nav().clearIntents();
  useSolutionStore.setState({ solutionId: 'law-firm' });
  ChatMessageStore.setState({
    messages: [
      { id: '1', role: 'user', content: '问'.repeat(400) },
      { id: '2', role: 'assistant', content: '答' },
    ],
  });
});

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

test.each([
  ['&yearly=1', undefined],
  ['&dismissal_type=expiry_not_renew', undefined],
  ['&dismissal_type=N%2B1', { monthly_salary: 8000, dismissal_type: 'N+1' }],
])(
  'a form is filled in with what was understood, if it asks for all of it: %s',
  async (more, entered) => {
    const href = `kiv://calc/calc_labor_compensation?monthly_salary=8000${more}`;
    await mount(<AnswerLinkRenderer href={href}>去</AnswerLinkRenderer>);
    await press('去');
    expect(useToolForms.getState().forms['compensation']?.entered).toEqual(entered);
  },
);

test('a workflow starts with the question it came from', async () => {
  await mount(<AnswerLinkRenderer href="kiv://workflow/review">去</AnswerLinkRenderer>);
  await press('去');
  expect(nav().pendingWorkflowContext).toBe('问'.repeat(300));
});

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
