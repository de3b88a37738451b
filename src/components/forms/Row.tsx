import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Icon } from '../basics/Icon';
import { Text, useIsLargeText } from '../basics/Text';
import { ListItem } from '../lists/ListItem';
import { SwitchMark } from './marks';
import { RequiredMark } from './Field';

export type RowProps = {
  title: string;
  value?: string | number | null;
  isRequired?: boolean;
  isMissing?: boolean;
  note?: string;
  /** Shows the `note` as a warning. */
  isWrong?: boolean;
  onPress?: () => void;
  role?: 'button' | 'switch';
  isOn?: boolean;
  /** Shown at the end of the row, instead of an arrow. */
  end?: ReactNode;
};

/** A field of a form, with its title and value. A press usually opens a picker. */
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
}: RowProps) => {
  const isValueBelowTitle = useIsLargeText();
  const isFilled = value !== undefined && value !== null && value !== '';
  const valueText = isFilled && (
    <Text tag="h3" style={[styles.value, !isValueBelowTitle && styles.valueAtEnd]}>
      {value}
    </Text>
  );
  return (
    <ListItem
      onPress={onPress}
      role={role}
      checked={isOn}
      accessibilityLabel={[title, isFilled && value, note].filter(Boolean).join(', ')}
      accessibilityHint={isRequired && !isFilled ? get('REQUIRED') : undefined}
      listItemContainerStyle={[styles.row, isWrong && styles.wrong]}
      rightComponentStyle={styles.end}
      renderTitleComponent={() => (
        <>
          <Text tag="h3" style={styles.title}>
            {/* The zero-width space lets titles such as "Address/Place" wrap after the slash. */}
            {title.replaceAll('/', '/\u200b')}
            {isRequired && !isFilled && <RequiredMark tag="h3" />}
          </Text>
          {isValueBelowTitle && valueText}
          {!!note && (
            <Text tag="h4" aria-live="polite" style={isWrong ? styles.warning : styles.note}>
              {note}
            </Text>
          )}
        </>
      )}
      renderRightComponent={() => (
        <View style={styles.valueAndArrow}>
          {!isValueBelowTitle && valueText}
          {end ??
            (!!onPress && <Icon name="chevron-forward" size={18} color={theme.colors.iron} />)}
        </View>
      )}
      renderSeparatorComponent={Line}
    />
  );
};

const Line = () => <View style={styles.line} />;

type SwitchProps = { title: string; isOn: boolean; onPress: () => void; note?: string };

export const SwitchRow = ({ isOn, ...row }: SwitchProps) => (
  <Row {...row} role="switch" isOn={isOn} end={<SwitchMark isOn={isOn} />} />
);

const { colors, fonts, textColor, borderColors } = theme;

const styles = StyleSheet.create({
  row: { minHeight: 54, paddingLeft: 20, paddingRight: 16 },
  wrong: { paddingLeft: 16, borderLeftWidth: 4, borderLeftColor: colors.red },
  title: { color: colors.darkGray, fontFamily: fonts.regular },
  note: { color: textColor.dark },
  warning: { color: textColor.danger, fontFamily: fonts.medium },
  end: { maxWidth: '62%' },
  valueAndArrow: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  value: { flexShrink: 1, color: colors.dusky, fontFamily: fonts.bold },
  valueAtEnd: { textAlign: 'right' },
  line: { height: 1, marginLeft: 20, backgroundColor: borderColors.light },
});
