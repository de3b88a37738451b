import { StyleSheet } from 'react-native';
import { CheckMark, ListItem, RadioMark, Text } from '@/components';
import { theme } from '@/core/theme';

type Props = {
  /** Shows a radio button instead of a checkbox. */
  isRadio?: boolean;
  title: string;
  note?: string;
  endText?: string;
  isChosen: boolean;
  color?: string;
  onPress: () => void;
};

export const Choice = ({ isRadio, title, note, endText, isChosen, color, onPress }: Props) => (
  <ListItem
    role={isRadio ? 'radio' : 'checkbox'}
    checked={isChosen}
    accessibilityLabel={[title, note, endText].filter(Boolean).join(', ')}
    onPress={onPress}
    listItemContainerStyle={styles.choice}
    renderLeftComponent={() =>
      isRadio ? (
        <RadioMark isSelected={isChosen} color={color} />
      ) : (
        <CheckMark isChecked={isChosen} color={color} />
      )
    }
    renderTitleComponent={() => (
      <>
        <Text tag="h3" style={[styles.title, isChosen && styles.selected]}>
          {title}
        </Text>
        {!!note && (
          <Text tag="h4" style={styles.note}>
            {note}
          </Text>
        )}
      </>
    )}
    renderRightComponent={endText ? () => <Text style={styles.note}>{endText}</Text> : undefined}
  />
);

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  choice: { minHeight: 50, paddingLeft: 16, paddingRight: 20, paddingVertical: 4 },
  title: { color: colors.darkGray, fontFamily: fonts.regular },
  note: { color: colors.darkGray },
  selected: { color: colors.dusky, fontFamily: fonts.bold },
});
