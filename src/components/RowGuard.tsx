import { Component, type ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { CrashReporter } from '@/core/crashReporter';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Text } from './Text';

type Props = { item: { id?: unknown }; children: ReactNode };
type State = { item: unknown; isBroken: boolean };

/**
 * One damaged record must not take its whole list along: its number stays, with whom to ask about it.
 * Once it says something new, it is drawn again. React offers this to classes only.
 */
export class RowGuard extends Component<Props, State> {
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
      <Text style={styles.broken}>
        {[item.id, get('SOMETHING_WENT_WRONG')].filter(Boolean).join(': ')}
      </Text>
    );
  }
}

const styles = StyleSheet.create({ broken: { padding: 24, color: theme.textColor.dark } });
