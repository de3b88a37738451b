import { Component, type ReactNode } from 'react';
import { CrashReporter } from '@/core/crashReporter';
import { later } from '../later';

const BrokenScreen = later('BrokenScreen');

type Props = { children: ReactNode };

/** One screen that can't be drawn must not take the whole app down. React offers this to classes only. */
export class SceneGuard extends Component<Props, { isBroken: boolean }> {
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
