import { Component, type ReactNode } from 'react';
import { DebugLogger } from '#/backend/services/logger';

interface RecordBoundaryProps {
  /** Stands in the place of what can't be drawn. */
  fallback?: ReactNode;
  children: ReactNode;
}

/** Around what is drawn of one record: a bad one costs only itself, and not the screen. */
export class RecordBoundary extends Component<RecordBoundaryProps, { failed: boolean }> {
  override state = { failed: false };

  static getDerivedStateFromError() {
    return { failed: true };
  }

  override componentDidCatch(error: Error) {
    DebugLogger.exception('RecordBoundary', error);
  }

  override render() {
    return this.state.failed ? this.props.fallback : this.props.children;
  }
}
