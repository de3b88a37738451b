/*
 * Lets the user pick a break time from a popup menu; the caller holds the chosen option and gets a
 * new one through `onChange`.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Icon, PopupMenu, PressArea, Text } from '@/components';
import { BreakTimeOptions } from '@/core/constants';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { fieldStyles } from './fieldStyles';

/**
 * Derived from the list, so a new entry there is accepted here without a change.
 */
export type BreakOption = (typeof BreakTimeOptions)[number];

/** Only the first name is one to be translated. */
export const breakName = ({ value, name }: BreakOption) => (value === 0 ? get(name) : name);

/**
 * `value` must be an entry of `BreakTimeOptions` itself. The menu marks the current choice with
 * `===`, so a copy with the same content would not be highlighted.
 */
type Props = { value: BreakOption; onChange: (option: BreakOption) => void };

export function BreakField({ value, onChange }: Props) {
  // Kept up to date when the device is rotated. The menu leaves 60 points free on narrow screens
  // and stops at 320: a width of 360 gives 300, and 800 gives 320.
  const { width } = useWindowDimensions();
  return (
    <View style={fieldStyles.field}>
      <Text style={fieldStyles.label}>{get('BREAK_TIME')}</Text>
      <PopupMenu
        label={`${get('BREAK_TIME')}, ${breakName(value)}`}
        width={Math.min(width - 60, 320)}
        trigger={
          <View style={fieldStyles.box}>
            <Icon name="cafe-outline" size={22} color={theme.colors.primary} />
            <Text tag="h3" style={fieldStyles.value}>
              {breakName(value)}
            </Text>
            <Icon name="chevron-down" size={18} color={theme.colors.primary} />
          </View>
        }
      >
        {(close) =>
          BreakTimeOptions.map((option) => (
            <PressArea
              key={option.value}
              role="menuitem"
              style={styles.entry}
              onPress={() => {
                // The popup doesn't close by itself on a choice made here, so each entry closes
                // it.
                close();
                onChange(option);
              }}
            >
              <Text style={[styles.name, option === value && styles.chosen]}>
                {breakName(option)}
              </Text>
            </PressArea>
          ))
        }
      </PopupMenu>
    </View>
  );
}

const styles = StyleSheet.create({
  entry: { minHeight: 48, justifyContent: 'center', paddingHorizontal: 16, paddingVertical: 8 },
  name: { color: theme.colors.dusky, fontFamily: theme.fonts.medium },
  chosen: { color: theme.colors.primary, fontFamily: theme.fonts.bold },
});
