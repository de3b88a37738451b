import { StyleSheet } from 'react-native';
import { Text } from '@/components';
import { dateText, dayjs } from '@/core/dates';
import { get } from '@/i18n';

type Deadline = string | null | undefined;

const hasTime = (deadline: Deadline) => /\d:\d\d/.test(deadline ?? '');

export const deadlineText = (deadline: Deadline, date: string, time: string) =>
  deadline ? dateText(deadline, hasTime(deadline) ? `${date} ${time}` : date) : '';

/** A deadline without a time ends with its day. */
export const isOver = (deadline: Deadline) =>
  !!deadline && dayjs().isAfter(hasTime(deadline) ? deadline : dayjs(deadline).endOf('day'));

export const replyBefore = (deadline: Deadline) =>
  get('DEADLINE_FOR_REPLY_INBOX', { date: deadlineText(deadline, 'DD MMM YYYY', 'HH:mm') });

export const DeadlineLine = ({ deadline }: { deadline: Deadline }) =>
  deadline ? <Text style={styles.line}>{replyBefore(deadline)}</Text> : null;

const styles = StyleSheet.create({
  line: {
    paddingVertical: 6,
    paddingHorizontal: 12,
    textAlign: 'center',
    color: '#FF6565',
    backgroundColor: '#FFF2F2',
  },
});
