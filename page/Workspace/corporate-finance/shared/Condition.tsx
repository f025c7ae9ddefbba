import { CircleAlert, CircleCheck } from 'lucide-react';

interface Props {
  met: boolean;
  name: string;
  detail?: string | false;
  /** It must be met; one of several alternatives that isn't stays quiet. */
  required?: boolean;
}

/** A listing condition with its verdict: one entry of a `ul`. */
export function Condition({ met, name, detail, required = false }: Props) {
  const Mark = met ? CircleCheck : CircleAlert;
  const unmetColour = required ? 'text-bad' : 'text-muted';
  return (
    <li className={`flex items-start gap-2 ${met ? 'text-good' : unmetColour}`}>
      <Mark role="img" aria-label={met ? '满足' : '未满足'} className="mt-0.5 shrink-0" />
      <div className="min-w-0 wrap-anywhere">
        <p className={met || required ? undefined : 'text-fg'}>{name || '—'}</p>
        {detail && <p className="text-caption text-muted">{detail}</p>}
      </div>
    </li>
  );
}
