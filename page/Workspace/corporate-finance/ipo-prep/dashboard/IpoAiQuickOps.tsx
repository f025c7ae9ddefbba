/*
 * Offers two AI operations on a project and shows the text or the failure of the latest one below
 * the buttons. Both run through a single mutation that takes the whole entry of OPERATIONS as its
 * variable, so the entry pressed also tells which button is busy and which words open the failure
 * notice.
 */
import { Gauge, Sparkles } from 'lucide-react';
import { failureText, mayPass } from '#page/service/errors.ts';
import { useKeptMutation } from '#page/session/kept.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { PlainText } from '#page/ui/markdown/PlainText.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import { Revealed } from '#page/ui/states/Revealed.tsx';
import { runAiDiagnosis, runReviewReadiness } from '../api.ts';

/**
 * Both run functions take a project id and give a text, which is what lets one mutation and one
 * result card serve them. The label doubles as React key and as the mark of the running operation,
 * so it must be unique.
 */
const OPERATIONS = [
  { label: 'AI 综合诊断', icon: Sparkles, run: runAiDiagnosis, failed: '诊断失败' },
  { label: '审核就绪度', icon: Gauge, run: runReviewReadiness, failed: '评估失败' },
];

export function IpoAiQuickOps({ projectId }: { projectId: string }) {
  // The project id is in the key, so the operations of two projects are told apart.
  const { mutate, isPending, variables, data, error } = useKeptMutation(`ipo/${projectId}/ai`, {
    mutationFn: ({ run }: (typeof OPERATIONS)[number]) => run(projectId),
    showsError: true,
  });
  // Both buttons are disabled while either runs, but only the one pressed looks busy. A failure
  // that may pass adds a request to try again, with the reason in brackets; otherwise the reason
  // simply follows a colon.
  return (
    <Section title="AI 快速操作">
      <div className="space-y-3">
        <div className="flex gap-2">
          {OPERATIONS.map((operation) => (
            <Button
              key={operation.label}
              icon={operation.icon}
              busy={isPending && variables?.label === operation.label}
              disabled={isPending}
              onClick={() => mutate(operation)}
            >
              {operation.label}
            </Button>
          ))}
        </div>
        {error && (
          <Revealed>
            <Notice tone="bad">
              {variables?.failed}
              {mayPass(error) ? `，请重试（${failureText(error)}）` : `：${failureText(error)}`}
            </Notice>
          </Revealed>
        )}
        {data && (
          <Revealed>
            <Card flush>
              <div className="max-h-80 overflow-y-auto p-4">
                <PlainText text={data} />
              </div>
            </Card>
          </Revealed>
        )}
      </div>
    </Section>
  );
}
