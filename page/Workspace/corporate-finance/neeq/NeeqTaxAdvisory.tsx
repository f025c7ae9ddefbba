/*
 * Lets the user put a tax question, either a ready-made one with a single click or their own
 * through the form, with some optional background on the company. Both ways end in the same `ask`
 * mutation, so there is one answer, one error and one busy state for the two. The texts are held
 * by `useKeptForm`, and the answer appears below the form.
 */
import { OpenRow } from '#page/ui/actions/OpenRow.tsx';
import { useKeptForm, useKeptMutation } from '#page/session/kept.ts';
import { Form } from '#page/ui/fields/Form.tsx';
import { TextArea } from '#page/ui/fields/TextArea.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { FailureNotice } from '../shared/FailureNotice.tsx';
import { Revealed } from '#page/ui/states/Revealed.tsx';
import { TextBlock } from './answers.tsx';
import { askTaxDesk } from './api.ts';

/**
 * The text is sent as it stands and is also the React key, so no two may be alike.
 */
const NEEQ_TAX_PRESET_QUESTIONS = [
  '新三板挂牌后还能享受小微企业税收优惠吗？',
  '定向增发（定增）的税务处理是怎样的？',
  '挂牌公司分红给个人股东要缴多少税？',
  '股权激励（限制性股票）如何递延纳税？',
  '实际控制人低价转让股权有哪些税务风险？',
];

export function NeeqTaxAdvisory() {
  const { values, field } = useKeptForm('neeq/advisory', { context: '', question: '' });
  // A mutation follows its newest call only, so a late answer never stands under another question.
  const {
    mutate: ask,
    isPending,
    data: answer,
    error,
  } = useKeptMutation('neeq/advisory', {
    // The question comes as an argument, but the background is read from the form. When it is
    // empty the spread adds nothing, so `company_context` is missing from the body rather than
    // sent as ''.
    mutationFn: (question: string) =>
      askTaxDesk({ question, ...(values.context && { company_context: values.context }) }),
    showsError: true,
  });

  // Puts the question into the field too, so that the answer stands under the question it belongs
  // to. It is passed to `ask` directly because `values.question` still holds the old text until
  // the next render.
  function askPreset(question: string) {
    field('question').onChange(question);
    ask(question);
  }

  return (
    <>
      <Section title="快速提问">
        <Card flush>
          <div className="divide-y divide-line">
            {NEEQ_TAX_PRESET_QUESTIONS.map((question) => (
              <OpenRow key={question} label={question} onClick={() => askPreset(question)} />
            ))}
          </div>
        </Card>
      </Section>
      <Form
        action={isPending ? '咨询中…' : '提交咨询'}
        busy={isPending}
        disabled={!values.question.trim()}
        onSubmit={() => ask(values.question)}
      >
        <TextField
          label="企业背景（可选，如：创新层/制造业/500人）"
          placeholder="例：创新层挂牌 2 年，主营软件服务"
          {...field('context')}
        />
        <TextArea
          label="您的问题"
          placeholder="输入具体财税问题，AI 引用全国股转系统规则和税法回答..."
          {...field('question')}
        />
        <FailureNotice error={error} />
      </Form>
      {answer && (
        <Revealed>
          <TextBlock title="AI 回答" text={answer} />
        </Revealed>
      )}
    </>
  );
}
