import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Button } from './Button';
import { Icon } from './Icon';
import { PressArea } from './PressArea';

/** The main action of a form or a message. Use only one on a screen. */
export const StrongButton = (props: ComponentProps<typeof Button>) => (
  <Button round size="large" textColor="light" {...props} />
);

type QuietButtonProps = Pick<
  ComponentProps<typeof Button>,
  'title' | 'onPress' | 'disabled' | 'size' | 'iconName' | 'noMargin' | 'block' | 'containerStyle'
>;

/** A less important action beside a `StrongButton`, such as "Cancel". */
export const QuietButton = (props: QuietButtonProps) => (
  <Button
    round
    outline
    size="large"
    color="gray"
    iconPosition="center"
    iconSize={18}
    titleStyle={styles.quietTitle}
    {...props}
  />
);

type TrashButtonProps = {
  /** The name of the entry that the button deletes, for screen readers. */
  name?: string | null;
  onPress: () => void;
};

export const TrashButton = ({ name, onPress }: TrashButtonProps) => (
  <PressArea
    removesEntry
    accessibilityLabel={[get('DELETE'), name].filter(Boolean).join(', ')}
    onPress={onPress}
    style={styles.trash}
  >
    <Icon name="trash" size={22} color={theme.colors.danger} />
  </PressArea>
);

const styles = StyleSheet.create({
  quietTitle: { color: '#4a5563' },
  trash: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
});
