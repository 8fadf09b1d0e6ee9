import { Component, type ReactNode } from 'react';
import { DebugLogger } from '#/backend/services/logger';
import { MISSING } from '#/locale/digits';
import { Copy } from '../feature/Copy';

/** Around what is drawn of one record: a bad one costs only itself, and not the screen. */
export class RecordBoundary extends Component<{ children: ReactNode }, { failed: boolean }> {
  override state = { failed: false };

  static getDerivedStateFromError() {
    return { failed: true };
  }

  override componentDidCatch(error: Error) {
    DebugLogger.exception('RecordBoundary', error);
  }

  override render() {
    return this.state.failed ? <Copy muted>{MISSING}</Copy> : this.props.children;
  }
}
