import { Component, type ReactNode } from 'react';
import { DebugLogger } from '#/backend/services/logger';

interface RecorderPanelBoundaryProps {
  name: 'live' | 'averages' | 'laps' | 'map' | 'workout';
  /** Another one gives the page another try. */
  resetKey: string | null;
  fallback: ReactNode;
  children?: ReactNode;
}

/** A page that fails to draw shows a line in its place and leaves the controls alone. */
export class RecorderPanelBoundary extends Component<
  RecorderPanelBoundaryProps,
  { failed: boolean }
> {
  override state = { failed: false };

  static getDerivedStateFromError() {
    return { failed: true };
  }

  override componentDidCatch(error: unknown) {
    DebugLogger.exception('RecorderPanel', error, { panel: this.props.name });
  }

  override componentDidUpdate(before: RecorderPanelBoundaryProps) {
    if (this.state.failed && before.resetKey !== this.props.resetKey) {
      this.setState({ failed: false });
    }
  }

  override render() {
    return this.state.failed ? this.props.fallback : this.props.children;
  }
}
