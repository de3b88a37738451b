import { Component, type ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { CrashReporter } from '@/core/crashReporter';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Text } from '../basics/Text';

type Props = { item: { id?: unknown }; children: ReactNode };
type State = { item: unknown; isBroken: boolean };

/**
 * An error boundary around one row: a damaged record shows its id and an error instead of breaking
 * the whole list. The row is rendered again when its record changes.
 */
export class RowErrorBoundary extends Component<Props, State> {
  state: State = { item: this.props.item, isBroken: false };

  static getDerivedStateFromError = () => ({ isBroken: true });

  static getDerivedStateFromProps = ({ item }: Props, state: State) =>
    item === state.item ? null : { item, isBroken: false };

  componentDidCatch(error: unknown) {
    CrashReporter.recordError(error);
  }

  render() {
    const { item, children } = this.props;
    if (!this.state.isBroken) return children;
    return (
      <Text style={styles.error}>
        {[item.id, get('SOMETHING_WENT_WRONG')].filter(Boolean).join(': ')}
      </Text>
    );
  }
}

const styles = StyleSheet.create({ error: { padding: 24, color: theme.textColor.dark } });
