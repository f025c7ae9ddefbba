import { useNavigate } from 'react-router';
import { Button } from '../ui/actions/Button.tsx';

/** Holds the place of a screen that isn't there yet, and shows the way back: the window has none of its own. */
export function StillToCome({ name }: { name: string }) {
  const navigate = useNavigate();
  return (
    <main
      id="main-content"
      className="flex h-dvh flex-col items-center justify-center gap-3 text-muted"
    >
      {name}尚未开放
      <Button look="quiet" size="small" onClick={() => void navigate('/', { replace: true })}>
        返回
      </Button>
    </main>
  );
}
