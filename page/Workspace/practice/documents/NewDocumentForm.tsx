/*
 * Form for writing a new document. Its values and its save are held under the key "documents/new"
 * outside the component, and a second reader of that key, registered when the module loads, names
 * drafts not yet saved. Submitting hands the values to `onAdd`; success or cancelling forgets the
 * draft, a failure leaves it to be sent again.
 */
import { failureText } from '#page/service/errors.ts';
import { makeLocalId } from '#page/service/local-id.ts';
import { keptForms, useKeptForm, useKeptMutation } from '#page/session/kept.ts';
import { nameUnsent } from '#page/session/unsent.ts';
import { Form } from '#page/ui/fields/Form.tsx';
import { SelectField } from '#page/ui/fields/SelectField.tsx';
import { TextArea } from '#page/ui/fields/TextArea.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { shorten } from '#page/ui/format/index.ts';
import { Section } from '#page/ui/layout/Section.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import type { NewDocument } from './account-documents.ts';
import { DOCUMENT_TYPE_STYLES } from './styles.ts';

const TYPES = Object.entries(DOCUMENT_TYPE_STYLES).map(([value, { emoji, label }]) => ({
  value,
  label: `${emoji} ${label}`,
}));

// A draft counts once its content is more than white space; a title alone is not named. It goes by
// its trimmed title, else by its content, shortened with a limit of 20: the title " Notes " with
// some content is named as "Notes".
nameUnsent(() =>
  keptForms<NewDocument>('documents/new').flatMap(({ title, content }) =>
    content.trim() ? [`未保存的文档「${shorten(title.trim() || content.trim(), 20)}」`] : [],
  ),
);

interface NewDocumentFormProps {
  /**
   * Must reject when the document was not accepted, as resolving discards the draft.
   */
  onAdd: (document: NewDocument) => Promise<void>;
  onCancel: () => void;
}

export function NewDocumentForm({ onAdd, onCancel }: NewDocumentFormProps) {
  // `form` is made with the blank values and not at submit, so that a second try at the same draft
  // carries the same id.
  const { values, field, forget } = useKeptForm<NewDocument>('documents/new', () => ({
    form: makeLocalId(),
    title: '',
    type: 'note',
    content: '',
  }));
  const add = useKeptMutation('documents/new', {
    mutationFn: onAdd,
    onSuccess: forget,
    showsError: true,
  });
  // The trimmed title decides whether saving is possible and is also what gets sent; the content
  // is passed on untouched.
  const title = values.title.trim();
  return (
    <Section title="新建文档">
      <Form
        action={add.isPending ? '保存中...' : '保存'}
        disabled={!title}
        busy={add.isPending}
        onSubmit={() => add.mutate({ ...values, title })}
        onCancel={() => {
          // Closing alone would leave the draft under its key, to be named as unsaved and to fill
          // the next form.
          forget();
          onCancel();
        }}
      >
        <div className="grid grid-cols-[1fr_10rem] gap-3">
          <TextField label="标题" placeholder="文档标题" autoFocus {...field('title')} />
          <SelectField label="类型" options={TYPES} {...field('type')} />
        </div>
        <TextArea label="内容" placeholder="文档内容..." rows={6} {...field('content')} />
        {add.error && <Notice tone="bad">{failureText(add.error)}</Notice>}
      </Form>
    </Section>
  );
}
