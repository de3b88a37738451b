import { dayjs } from '@/core/dates';
import type { IssueComment, IssueGroups, Survey } from './records';

const isPending = (survey: Survey) =>
  survey.pivot?.status === 'pending' &&
  dayjs(survey.end_date, 'YYYY-MM-DD HH:mm:ss').isAfter(dayjs());

/** What still waits for the user's answer: surveys first, then the open questions by their type. */
export function groupIssues(comments: IssueComment[], surveys?: Survey[] | null): IssueGroups {
  const groups: IssueGroups = {};
  const pending = (surveys ?? []).filter(isPending);
  if (pending.length) groups.surveys = { issueTypeName: 'Surveys', issues: pending };

  for (const comment of comments) {
    // One whose issue is gone must not hide the others.
    const { solved_at, type } = comment.booking_issue ?? {};
    if (!type || solved_at || comment.actions === 'issue_replied') continue;
    groups[type.type] ??= { issueTypeName: type.type_name, issues: [] };
    groups[type.type].issues.push(comment);
  }
  return groups;
}
