import { Component, type ReactNode } from 'react';
import { CrashReporter } from '@/core/crashReporter';
import { lazyPart } from '../lazyPart';

const BrokenScreen = lazyPart('BrokenScreen');

type Props = { children: ReactNode };

/**
 * If a screen throws while rendering, shows an error instead of this screen, and not instead of the
 * whole app. React only supports error boundaries as classes.
 */
export class SceneErrorBoundary extends Component<Props, { isBroken: boolean }> {
  state = { isBroken: false };

  static getDerivedStateFromError = () => ({ isBroken: true });

  componentDidCatch(error: unknown) {
    CrashReporter.recordError(error);
  }

  render() {
    if (!this.state.isBroken) return this.props.children;
    return <BrokenScreen onRetry={() => this.setState({ isBroken: false })} />;
  }
}
