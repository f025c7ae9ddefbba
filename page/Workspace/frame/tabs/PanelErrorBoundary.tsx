import { Component, type ErrorInfo, type ReactNode } from 'react';
import { shorten } from '#page/ui/format/index.ts';
import { ErrorState } from '#page/ui/states/ErrorState.tsx';

interface PanelErrorBoundaryProps {
  name?: string;
  children: ReactNode;
}

interface Failure {
  failed: boolean;
  text: string;
}

const noFailure: Failure = { failed: false, text: '' };
const TEXT_AT_MOST = 120;

function textOf(error: unknown): string {
  const text = (error instanceof Error && error.message) || '未知错误';
  return shorten(text, TEXT_AT_MOST);
}

/** A panel that fails is replaced by its error; everything around it goes on. */
export class PanelErrorBoundary extends Component<PanelErrorBoundaryProps, Failure> {
  static getDerivedStateFromError(error: unknown): Failure {
    return { failed: true, text: textOf(error) };
  }

  override state = noFailure;

  override componentDidCatch(error: unknown, { componentStack }: ErrorInfo): void {
    const { name = 'Panel' } = this.props;
    console.error(`[PanelErrorBoundary:${name}]`, error, componentStack);
  }

  retry = (): void => {
    this.setState(noFailure);
  };

  override render(): ReactNode {
    const { name = '当前面板', children } = this.props;
    const { failed, text } = this.state;
    if (!failed) return children;
    return (
      <ErrorState
        title={`${name}加载失败`}
        text={text}
        retryLabel={`重新加载${name}`}
        onRetry={this.retry}
      />
    );
  }
}
