import { StyleSheet, View } from 'react-native';
import { Icon, PressArea, Text } from '@/components';
import { theme } from '@/core/theme';
import { modeName, travelModes, type Mode } from './travelModes';

type Props = { value: Mode; onChange: (mode: Mode) => void };

export const ModeChoice = ({ value, onChange }: Props) => (
  <View role="radiogroup" style={styles.list}>
    {travelModes.map(({ mode, icon }) => {
      const isChosen = mode === value;
      return (
        <PressArea
          key={mode}
          role="radio"
          aria-checked={isChosen}
          onPress={() => onChange(mode)}
          style={[styles.row, isChosen && styles.chosen]}
        >
          <Icon
            name={icon}
            size={22}
            color={isChosen ? theme.colors.primary : theme.colors.darkGray}
          />
          <Text style={[styles.name, isChosen && styles.chosenName]}>{modeName(mode)}</Text>
          {isChosen && <Icon name="checkmark" size={22} color={theme.colors.primary} />}
        </PressArea>
      );
    })}
  </View>
);

const styles = StyleSheet.create({
  list: { gap: 6 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 46,
    paddingHorizontal: 14,
    paddingVertical: 8,
    gap: 12,
    borderWidth: 1,
    borderColor: theme.colors.grey,
    borderRadius: 10,
    backgroundColor: theme.colors.white,
  },
  chosen: { borderColor: theme.colors.primary, backgroundColor: theme.colors.lightPrimary },
  name: { flex: 1, color: theme.colors.dusky, fontFamily: theme.fonts.regular },
  chosenName: { fontFamily: theme.fonts.bold },
});
