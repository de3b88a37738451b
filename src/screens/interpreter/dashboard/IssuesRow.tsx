/*
 * Draws one line of the open actions section, such as "You have 3 … that need actions", with the
 * number taken from the length of the group's list. Pressing it logs the action and opens the
 * screen that handles this type of issue. The row keeps no state; its props come straight from the
 * row that `rowsOf` builds.
 */
import { StyleSheet } from 'react-native';
import { Icon, ListItem, Text } from '@/components';
import { handlBookingIssueVerbiage } from '@/core/bookingIssueName';
import { CrashReporter } from '@/core/crashReporter';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Row } from './rows';

/** Opens the agency's questions of one type. */
export const IssuesRow = ({ issueKey, group }: Extract<Row, { kind: 'issues' }>) => {
  const { issueTypeName, issues } = group;
  const open = () => {
    CrashReporter.logScreenWithAction('Open Issue');
    // The comparison ignores case, so "Surveys" and "surveys" both open the surveys screen. For
    // other types the key is passed on as it was received, not in lower case, because the list
    // screen needs it to know which group to show.
    if (issueKey.toLowerCase() === 'surveys') Router.open('surveys');
    else Router.open('subActionsList', { issueKey });
  };
  return (
    <ListItem
      onPress={open}
      listItemContainerStyle={styles.row}
      renderLeftComponent={() => (
        <Icon name="md-create" size={moderateScale(20)} color={theme.colors.primary} />
      )}
      renderTitleComponent={() => (
        <Text style={styles.text}>
          {get('YOU_HAVE')}
          <Text style={styles.count}>
            {` ${issues.length} ${handlBookingIssueVerbiage(issueTypeName)} `}
          </Text>
          {get('THAT_NEED_ACTIONS')}
        </Text>
      )}
      renderRightComponent={() => (
        <Icon name="chevron-forward" size={moderateScale(18)} color={theme.colors.iron} />
      )}
    />
  );
};

const styles = StyleSheet.create({
  row: { minHeight: 52, marginHorizontal: 12, paddingHorizontal: 14 },
  text: { color: theme.colors.dusky },
  count: { color: theme.colors.sky, fontFamily: theme.fonts.bold },
});
