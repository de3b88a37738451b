import { StyleSheet } from 'react-native';
import { Button } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';

type Props = {
  /** A translation key. */
  title: string;
  /** What is next to do is the one strong button. What turns something down is red, and never strong. */
  kind?: 'next' | 'other' | 'against';
  /** Takes the room that its row has left. */
  block?: boolean;
  onPress: () => void;
};

const looks = {
  next: { color: 'primary', textColor: 'light' },
  other: { color: 'grey' },
  against: { color: 'transparent', textColor: 'danger' },
};

export const ActionButton = ({ title, kind = 'other', block, onPress }: Props) => (
  <Button
    noMargin
    round
    title={get(title)}
    {...looks[kind]}
    titleStyle={kind === 'other' && styles.dusky}
    containerStyle={[kind === 'against' && styles.paleRed, block && styles.block]}
    onPress={onPress}
  />
);

const styles = StyleSheet.create({
  dusky: { color: theme.colors.dusky },
  paleRed: { backgroundColor: '#FBE7E6' },
  block: { flexGrow: 1, flexShrink: 1, flexBasis: '40%' },
});
