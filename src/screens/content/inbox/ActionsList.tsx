import { StyleSheet, View } from 'react-native';
import { Icon, PressArea, RecordList, SceneFrame, Text, useLoadFailure } from '@/components';
import { Router } from '@/core/router';
import { splitTextFoVoiceOver } from '@/core/screenReaderTexts';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useActions, useStore } from '@/store/kit';
import { user } from '@/store/user';
import type { BookingIssueComment } from '@/store/user/records';
import { bookingOf, deadlineOf } from './issues';

const noIssues: BookingIssueComment[] = [];
const renderIssue = (issue: BookingIssueComment) => <IssueRow issue={issue} />;

/** The agency's questions of one type that the user hasn't answered, such as about low ratings. */
export function ActionsList({ issueKey }: { issueKey: string }) {
  const { issues, isLoading } = useStore(({ user: { myIssues, isFetchingMyIssues } }) => ({
    issues: (myIssues[issueKey]?.issues as BookingIssueComment[] | undefined) ?? noIssues,
    isLoading: isFetchingMyIssues,
  }));
  const { getMyIssues } = useActions(user);
  return (
    <SceneFrame>
      <RecordList
        items={issues}
        renderItem={renderIssue}
        isLoading={isLoading}
        onRefresh={() => getMyIssues()}
        error={useLoadFailure('USER_GET_MY_ISSUES')}
        emptyText={get('NO_DATA')}
        emptyIcon="checkmark-done-outline"
      />
    </SceneFrame>
  );
}

const IssueRow = ({ issue }: { issue: BookingIssueComment }) => (
  <PressArea
    accessibilityLabel={[
      `${get('BOOKING_ID')} ${splitTextFoVoiceOver(bookingOf(issue))}`,
      `${get('DEADLINE')}: ${deadlineOf(issue)}`,
    ].join(', ')}
    onPress={() => Router.open('replyToIssue', { issue })}
    style={styles.row}
  >
    <View style={styles.rowWords}>
      <Text tag="h3" style={styles.strong}>
        {`${get('BOOKING_ID')}: `}
        <Text tag="h3" style={styles.number}>
          {bookingOf(issue)}
        </Text>
      </Text>
      <Text tag="h5" style={styles.fact}>{`${get('DEADLINE')}: ${deadlineOf(issue)}`}</Text>
    </View>
    <Icon name="chevron-forward" size={20} color={theme.colors.primary} />
  </PressArea>
);

const { colors, fonts, textColor, borderColors } = theme;

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 68,
    padding: 16,
    gap: 12,
    borderBottomWidth: 1,
    borderColor: borderColors.medium,
  },
  rowWords: { flex: 1, gap: 4 },
  strong: { color: colors.dusky, fontFamily: fonts.bold },
  number: { color: colors.primary, fontFamily: fonts.bold },
  fact: { color: textColor.dark },
});
