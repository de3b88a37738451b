import { StyleSheet, useWindowDimensions } from 'react-native';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { MAX_FRAME_WIDTH } from '../basics/centeredContent';
import { Icon } from '../basics/Icon';
import { PressArea } from '../basics/PressArea';

/** Space below the last row of a list, so that the button doesn't cover the row. */
export const ADD_BUTTON_SPACE = 96;

type Props = {
  onPress: () => void;
  bottom?: number;
};

export const AddButton = ({ onPress, bottom = 24 }: Props) => {
  const margin = Math.max(0, (useWindowDimensions().width - MAX_FRAME_WIDTH) / 2);
  return (
    <PressArea
      accessibilityLabel={get('ADD')}
      hitSlop={8}
      onPress={onPress}
      style={[styles.button, { bottom, right: margin + 24 }]}
    >
      <Icon name="add" size={24} color={theme.colors.white} />
    </PressArea>
  );
};

const styles = StyleSheet.create({
  button: {
    position: 'absolute',
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderRadius: 20,
    borderColor: theme.colors.white,
    backgroundColor: theme.colors.danger,
    boxShadow: '0 3px 10px rgba(0, 0, 0, 0.3)',
  },
});
