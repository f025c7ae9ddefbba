import type { FormEvent, ReactNode } from 'react';
import { useEffect, useId, useRef } from 'react';
import { useStore } from 'zustand';
import type { ToolDefinition, ToolField } from '#page/solutions/tool-records.ts';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { widthOf } from '#page/ui/format/index.ts';
import { WorkspaceNavStore } from '../shared/navigation/nav-store.ts';
import { changeForm, enter, formIn, useToolForms } from './forms.ts';
import { useToolTexts } from './texts.ts';
import { ToolFieldInput } from './ToolFieldInput.tsx';
import { missingIn, shownIn } from './tool.ts';

interface ToolFormProps {
  tool: ToolDefinition;
  /** Stands behind the tool's name. */
  mark?: ReactNode;
  /** Submit buttons; `onRun` gets the value of the one that was pressed. */
  buttons: ReactNode;
  /** Gives the buttons a line below the fields, in place of the narrow column beside them. */
  buttonsBelow?: boolean;
  onRun: (by: string, fields: ToolField[]) => void;
  /** What came of the last run. */
  children?: ReactNode;
}

/** A long name, choice or example would be cut off in a short field, and a text needs its line. */
function roomFor({ type, label: name, placeholder = '', options = [] }: ToolField): string {
  if (type === 'textarea') return 'col-span-full';
  const long =
    widthOf(name) > 30 ||
    widthOf(placeholder) > 24 ||
    options.some(({ label }) => widthOf(label) > 20);
  return long ? 'col-span-2' : '';
}

/** PDF、DOCX */
const kindsOf = (endings: string[]): string =>
  endings.map((ending) => ending.slice(1).toUpperCase()).join('、');

const besideName = '@2xl:col-span-2 @2xl:col-start-2';

/** The tool that another panel sent the user to comes into view, ready to be filled in. */
function useArrival(toolId: string) {
  const form = useRef<HTMLFormElement>(null);
  const asked = useStore(WorkspaceNavStore, ({ activeTool }) => activeTool === toolId);
  useEffect(() => {
    if (!asked) return;
    WorkspaceNavStore.getState().closeTool();
    changeForm(toolId, {});
    form.current?.scrollIntoView({ block: 'center' });
    (form.current?.elements[0] as HTMLElement | undefined)?.focus({ preventScroll: true });
  }, [asked, toolId]);
  return form;
}

/** One tool: what it is, its fields, its buttons, and below them its result. */
export function ToolForm({ tool, mark, buttons, buttonsBelow, onRun, children }: ToolFormProps) {
  const id = useId();
  const form = useArrival(tool.id);
  const texts = useToolTexts();
  const { entered, missing } = useToolForms((state) => formIn(state, tool.id));
  const { fields = [] } = tool;

  // Level with the boxes, whose labels stand above them.
  const besideFields = fields.length > 0 ? 'w-20 @2xl:pt-5' : 'w-20';

  const submit = (event: FormEvent<HTMLFormElement>): void => {
    event.preventDefault();
    const nowMissing = missingIn(tool, entered);
    changeForm(tool.id, { missing: nowMissing });
    const first = fields.findIndex(({ key }) => key === nowMissing[0]);
    if (first >= 0) {
      // Each field is one control, in the same order.
      (event.currentTarget.elements[first] as HTMLElement).focus();
      return;
    }
    const { submitter } = event.nativeEvent as SubmitEvent;
    onRun((submitter as HTMLButtonElement | null)?.value ?? '', fields);
  };

  return (
    <form
      ref={form}
      noValidate
      aria-labelledby={id}
      onSubmit={submit}
      className="grid gap-x-6 gap-y-3 px-5 py-4 @2xl:grid-cols-[clamp(10rem,22%,16rem)_minmax(0,1fr)_5rem]"
    >
      <div className="flex gap-2.5">
        <Emoji>{tool.icon}</Emoji>
        <div className="min-w-0">
          <h3 id={id} className="font-strong">
            {tool.name} {mark}
          </h3>
          {tool.description && <p className="text-caption text-muted">{tool.description}</p>}
        </div>
      </div>
      <div className="grid grid-cols-fields items-start gap-3">
        {fields.map((field) => (
          <div key={field.key} className={`min-w-0 ${roomFor(field)}`}>
            <ToolFieldInput
              field={field}
              value={shownIn(field, entered)}
              onChange={(value) => enter(tool.id, field.key, value)}
              error={missing.includes(field.key) ? texts.missing : undefined}
            />
          </div>
        ))}
        {tool.acceptTypes && (
          <p className="col-span-full text-caption text-muted">
            {fields.length > 0 ? texts.upload : texts.kinds + kindsOf(tool.acceptTypes)}
          </p>
        )}
      </div>
      <div className={buttonsBelow ? `flex flex-wrap gap-2 ${besideName}` : besideFields}>
        {buttons}
      </div>
      {/* As wide as the fields, so that figures stand below figures. */}
      <div aria-live="polite" className={`empty:hidden @2xl:pr-26 ${besideName}`}>
        {children}
      </div>
    </form>
  );
}
