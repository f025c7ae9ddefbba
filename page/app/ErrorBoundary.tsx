/*
 * Catches errors thrown while the components below it are drawn and shows a full-window message in
 * their place. React first turns the error into state, which makes `render` choose the message,
 * and then reports it to `componentDidCatch` for the console. The user can draw the children again
 * or reload the page.
 */
import { CircleAlert, RotateCw } from 'lucide-react';
import { Component, type ErrorInfo, type ReactNode } from 'react';
import { Button } from '../ui/actions/Button.tsx';

interface Failure {
  /**
   * Kept apart from `error`, since code can throw anything, even null, and that must count as a
   * failure too.
   */
  hasError: boolean;
  error: Error | null;
}

const noFailure: Failure = { hasError: false, error: null };

/** What no panel caught itself ends here, in place of the whole window. */
export class ErrorBoundary extends Component<{ children: ReactNode }, Failure> {
  /**
   * React calls this for errors in rendering, lifecycle methods and effects, not for those in
   * event handlers or promises.
   */
  static getDerivedStateFromError(error: Error): Failure {
    return { hasError: true, error };
  }

  override state = noFailure;

  override componentDidCatch(error: Error, { componentStack }: ErrorInfo): void {
    console.error('[ErrorBoundary]', error, componentStack);
  }

  /**
   * An arrow field, so that `this` holds when the button calls it. If the cause persists, the
   * children throw again and the message returns.
   */
  retry = (): void => this.setState(noFailure);

  override render(): ReactNode {
    const { hasError, error } = this.state;
    if (!hasError) return this.props.children;
    return (
      <main
        id="main-content"
        role="alert"
        className="mx-auto flex h-dvh max-w-form flex-col items-center justify-center p-6 text-center"
      >
        <CircleAlert aria-hidden className="mb-3 size-6 stroke-[1.5] text-bad" />
        <h1 className="text-title font-strong">应用出现异常</h1>
        <p className="mt-1 max-h-40 overflow-y-auto wrap-anywhere text-muted">
          {error?.message || '未知错误'}
        </p>
        <div className="mt-5 flex gap-2">
          <Button look="primary" icon={RotateCw} onClick={this.retry}>
            重试
          </Button>
          <Button onClick={() => location.reload()}>刷新页面</Button>
        </div>
      </main>
    );
  }
}
