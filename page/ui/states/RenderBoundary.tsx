import { Component, type ReactNode } from 'react';

interface RenderBoundaryProps {
  /** What is drawn from; when it changes, the children are tried again. */
  data: unknown;
  fallback: ReactNode;
  children: ReactNode;
}

interface State {
  data?: unknown;
  failed: boolean;
}

/** A simpler form of what can't be drawn, so that everything around it stays. */
export class RenderBoundary extends Component<RenderBoundaryProps, State> {
  static getDerivedStateFromProps({ data }: RenderBoundaryProps, state: State): State | null {
    return data === state.data ? null : { data, failed: false };
  }

  static getDerivedStateFromError(): State {
    return { failed: true };
  }

  override state: State = { data: this.props.data, failed: false };

  override render(): ReactNode {
    return this.state.failed ? this.props.fallback : this.props.children;
  }
}
