/*
 * Runs one service from its description: `initialValues` fills the form, `ServiceField` draws each
 * field, `requestBody` turns the values into what is sent, and `children` lays out the answer. The
 * values and the request are both held under a key made from `action`.
 */
import type { ReactNode } from 'react';
import { useKeptForm, useKeptMutation } from '#page/session/kept.ts';
import { Form } from '#page/ui/fields/Form.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { FailureNotice } from '../../shared/FailureNotice.tsx';
import { Revealed } from '#page/ui/states/Revealed.tsx';
import { initialValues, requestBody, type FieldGroup } from './fields.ts';
import { ServiceField } from './ServiceField.tsx';

interface Props<Answer> {
  action: string;
  groups: FieldGroup[];
  send: (body: object) => Promise<Answer>;
  /** Lays the answer out. */
  children: (answer: Answer) => ReactNode;
}

/** A service's fields with its answer below. The figures stay, to be changed and sent again. */
export function ServiceForm<Answer>({ action, groups, send, children }: Props<Answer>) {
  // The key comes from the button's text, so no two services may share an `action`, or they would
  // share their figures and answer.
  const { values, field } = useKeptForm(`neeq/${action}`, () => initialValues(groups));
  const { mutate, isPending, data, error } = useKeptMutation(`neeq/${action}`, {
    // Throwing here makes a missing name an ordinary failure: it shows in `FailureNotice` and no
    // request goes out. The groups must therefore include the field `company_name`. A name of
    // spaces alone counts as missing.
    mutationFn: () => {
      if (!String(values['company_name']).trim()) throw new Error('请填写企业名称');
      return send(requestBody(groups, values));
    },
    showsError: true,
  });
  return (
    <>
      <Form action={isPending ? 'AI 分析中…' : action} busy={isPending} onSubmit={() => mutate()}>
        {groups.map(({ heading, fields }, index) => {
          // The key is set here as well as on the `Section`, since a group without a heading is
          // itself the list's item.
          const grid = (
            <div key={index} className="grid grid-cols-4 gap-3">
              {fields.map((spec) => (
                <ServiceField key={spec.key} field={spec} {...field(spec.key)} />
              ))}
            </div>
          );
          return heading ? (
            <Section key={index} title={heading}>
              {grid}
            </Section>
          ) : (
            grid
          );
        })}
        <FailureNotice error={error} />
      </Form>
      {data && <Revealed>{children(data)}</Revealed>}
    </>
  );
}
