/*
 * Lists the menu actions of a booking that the details show as plain rows instead of buttons. The
 * card's menu says which actions are possible, and `moreActions` picks from them and sets the
 * order. A press is logged first and then handed to `actions.runCardAction`.
 */
import { StyleSheet } from 'react-native';
import { Icon, PressArea, Text } from '@/components';
import { BookingActions, type BookingAction } from '@/core/constants';
import { logAction } from '@/core/logAction';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { BookingRules } from '@/store/bookings/rules';
import { menuEntries } from '../../card/menuEntries';
import { Box, type Section } from './parts';

const { edit, clone, cancel, costing, requestReSubmitFile } = BookingActions;

/** The actions that have no button of their own in the details. */
const moreActions: BookingAction[] = [edit, clone, requestReSubmitFile, costing, cancel];

/**
 * Looked up by the `color` of a menu entry, so a new colour name there needs a line here too.
 */
const colors = {
  dark: theme.colors.dusky,
  primary: theme.colors.primary,
  danger: theme.textColor.danger,
};

export const MoreActions: Section = ({ details, actions }) => {
  const { booking, isMissedBooking, exepenseSettings } = details;
  const cardEntries = menuEntries(booking, { isMissedBooking });
  // `ReportingButtons` shows its COST button under the same rule, so the costing row is left out
  // here to avoid offering it twice.
  const hasCostButton = BookingRules.showCosting(booking, exepenseSettings);
  // The order is that of `moreActions`, not of the menu: a menu with cancel before edit still
  // gives edit, then cancel. An action that the menu lacks becomes an empty list, which `flatMap`
  // drops.
  const entries = moreActions
    .filter((action) => !(hasCostButton && action === costing))
    .flatMap((action) => cardEntries.find(({ actionType }) => actionType === action) ?? []);
  if (!entries.length) return null;
  return (
    <Box>
      {entries.map(({ actionType, icon, title, color }) => (
        <PressArea
          key={actionType}
          onPress={() => {
            logAction(actionType, booking);
            actions.runCardAction(actionType);
          }}
          style={styles.entry}
        >
          <Icon name={icon} size={moderateScale(20)} color={colors[color]} />
          <Text style={[styles.title, { color: colors[color] }]}>{get(title)}</Text>
        </PressArea>
      ))}
    </Box>
  );
};

const styles = StyleSheet.create({
  entry: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 48,
    paddingVertical: 8,
    paddingHorizontal: 12,
    gap: 16,
  },
  title: { flex: 1, fontFamily: theme.fonts.medium },
});
