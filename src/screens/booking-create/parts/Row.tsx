import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, ListItem, Text, useLargeText } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';

type Props = {
  title: string;
  /** What is chosen. */
  value?: string | number | null;
  isRequired?: boolean;
  /** It was looked for when the form was to be sent, and isn't there. */
  isMissing?: boolean;
  /** What else there is to say of the field, under its title. */
  note?: string;
  /** Of a note that is a warning. */
  isWrong?: boolean;
  onPress?: () => void;
  role?: 'button' | 'switch';
  isOn?: boolean;
  /** Stands at the end, in place of the arrow. */
  end?: ReactNode;
};

/** A field of a form: its name, what it holds, and beside it what is wrong with it. */
export const Row = ({
  title,
  value,
  isRequired,
  isMissing,
  note = isMissing ? get('STILL_MISSING') : undefined,
  isWrong = isMissing,
  onPress,
  role,
  isOn,
  end,
}: Props) => {
  const isLargeText = useLargeText();
  const isFilled = value !== undefined && value !== null && value !== '';
  const shown = isFilled && (
    <Text tag="h3" style={[styles.value, !isLargeText && styles.beside]}>
      {value}
    </Text>
  );
  return (
    <ListItem
      onPress={onPress}
      role={role}
      checked={isOn}
      accessibilityLabel={[title, isFilled && value, note].filter(Boolean).join(', ')}
      listItemContainerStyle={[styles.row, isWrong && styles.wrong]}
      rightComponentStyle={styles.end}
      renderTitleComponent={() => (
        <>
          <Text tag="h3" style={styles.title}>
            {/* Two long words with a stroke between them may stand under each other. */}
            {title.replaceAll('/', '/\u200b')}
            {isRequired && !isFilled && (
              <Text tag="h3" style={styles.star}>
                {' *'}
              </Text>
            )}
          </Text>
          {isLargeText && shown}
          {!!note && (
            <Text tag="h4" aria-live="polite" style={isWrong ? styles.warning : styles.note}>
              {note}
            </Text>
          )}
        </>
      )}
      renderRightComponent={() => (
        <View style={styles.values}>
          {!isLargeText && shown}
          {end ??
            (!!onPress && <Icon name="chevron-forward" size={18} color={theme.colors.iron} />)}
        </View>
      )}
      renderSeparatorComponent={Line}
    />
  );
};

const Line = () => <View style={styles.line} />;

const { colors, fonts, textColor, borderColors } = theme;

const styles = StyleSheet.create({
  row: { minHeight: 54, paddingHorizontal: 16, borderLeftWidth: 4, borderLeftColor: 'transparent' },
  wrong: { borderLeftColor: colors.red },
  title: { color: colors.darkGray, fontFamily: fonts.regular },
  star: { color: colors.red, fontFamily: fonts.bold },
  note: { color: textColor.dark },
  warning: { color: colors.red, fontFamily: fonts.medium },
  end: { maxWidth: '62%' },
  values: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  value: { flexShrink: 1, color: colors.dusky, fontFamily: fonts.bold },
  beside: { textAlign: 'right' },
  line: { height: 1, marginLeft: 20, backgroundColor: borderColors.light },
});
