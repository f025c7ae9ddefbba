import { CircleAlert, CircleCheck, CircleDashed } from 'lucide-react';

interface Props {
  /** Undefined where the figure for it was left empty. */
  met: boolean | undefined;
  name: string;
  detail?: string | false;
  /** It must be met; one of several alternatives that isn't stays quiet. */
  required?: boolean;
}

const VERDICTS = {
  met: { Mark: CircleCheck, label: '满足' },
  unmet: { Mark: CircleAlert, label: '未满足' },
  undecided: { Mark: CircleDashed, label: '未填写' },
};

/** A listing condition with its verdict: one entry of a `ul`. */
export function Condition({ met, name, detail, required = false }: Props) {
  const { Mark, label } = VERDICTS[met === undefined ? 'undecided' : met ? 'met' : 'unmet'];
  const strict = required && met === false;
  return (
    <li
      className={`flex items-start gap-2 ${met ? 'text-good' : strict ? 'text-bad' : 'text-muted'}`}
    >
      <Mark role="img" aria-label={label} className="mt-0.5 shrink-0" />
      <div className="min-w-0 wrap-anywhere">
        <p className={met || strict ? undefined : 'text-fg'}>{name || '—'}</p>
        {detail && <p className="text-caption text-muted">{detail}</p>}
      </div>
    </li>
  );
}
