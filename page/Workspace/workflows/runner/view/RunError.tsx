import { Notice } from '#page/ui/states/Notice.tsx';
import { describeRunError, type RunError as Failure } from '../../runs/errors.ts';

/** What went wrong; for a whole run also what to do about it. */
export function RunError({ error, advises = false }: { error: Failure; advises?: boolean }) {
  const { title, detail, suggestion } = describeRunError(error);
  return (
    <Notice tone="bad">
      <p>{title}</p>
      <p className="text-caption text-muted">{detail}</p>
      {advises && <p className="text-caption text-muted">{suggestion}</p>}
    </Notice>
  );
}
