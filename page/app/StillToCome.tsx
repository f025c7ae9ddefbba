import { Hourglass } from 'lucide-react';
import { useNavigate } from 'react-router';
import { Button } from '../ui/actions/Button.tsx';
import { EmptyState } from '../ui/states/EmptyState.tsx';

/** Holds the place of a screen that isn't there yet, and shows the way back: the window has none of its own. */
export function StillToCome({ name }: { name: string }) {
  const navigate = useNavigate();
  return (
    <main id="main-content" className="grid h-dvh place-items-center">
      <EmptyState icon={Hourglass} title={`${name}尚未开放`}>
        <Button onClick={() => void navigate('/', { replace: true })}>返回</Button>
      </EmptyState>
    </main>
  );
}
