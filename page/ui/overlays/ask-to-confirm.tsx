import { createRoot } from 'react-dom/client';
import { Button } from '../actions/Button.tsx';
import { Dialog } from './Dialog.tsx';

interface Question {
  title: string;
  text?: string;
  /** What happens on yes, as a verb and its object: 删除项目. */
  action: string;
  /** It can't be undone. */
  danger?: boolean;
}

/** Asks before something happens: `if (await askToConfirm({ … })) …`. Escape means no. */
export function askToConfirm({ title, text, action, danger = false }: Question): Promise<boolean> {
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
      />,
    );
  });
}
