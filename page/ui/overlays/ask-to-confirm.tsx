import { createRoot } from 'react-dom/client';
import { Button } from '../actions/Button.tsx';
import { Dialog } from './Dialog.tsx';

interface Question {
  title: string;
  text?: string;
  /** What exactly the user agrees to, one thing a line. */
  points?: string[];
  /** What happens on yes, as a verb and its object: 删除项目. */
  action: string;
  /** It can't be undone. */
  danger?: boolean;
}

/** Asks before something happens: `if (await askToConfirm({ … })) …`. Escape means no. */
export function askToConfirm(question: Question): Promise<boolean> {
  const { title, text, points, action, danger = false } = question;
  const place = document.body.appendChild(document.createElement('div'));
  const root = createRoot(place);
  return new Promise((resolve) => {
    const answer = (yes: boolean) => {
      root.unmount();
      place.remove();
      resolve(yes);
    };
    root.render(
      <Dialog
        title={title}
        {...(text && { text })}
        width="narrow"
        onClose={() => answer(false)}
        actions={
          <>
            <Button onClick={() => answer(false)}>取消</Button>
            <Button
              look={danger ? 'danger' : 'primary'}
              autoFocus={!danger}
              onClick={() => answer(true)}
            >
              {action}
            </Button>
          </>
        }
      >
        {points && (
          <ul className="list-disc space-y-1.5 pl-5 wrap-anywhere">
            {points.map((point, at) => (
              <li key={at}>{point}</li>
            ))}
          </ul>
        )}
      </Dialog>,
    );
  });
}
