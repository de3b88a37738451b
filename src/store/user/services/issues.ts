import { ApiEndpoints, pathSegment } from '@/core/http/endpoints';
import { authorised } from '../../kit/authorised';
import { parsed } from '../../kit/parsed';
import type { Id, IssueComment } from '../records';

/** What the agency asks the user about a booking. */
export const issues = {
  myIssues: parsed(async (): Promise<IssueComment[]> => {
    const include = 'booking_issue.booking,booking_issue.type,assigned_users';
    const { data } = await authorised.get(`${ApiEndpoints.myIssues}?include=${include}`);
    return data.data.booking_issue_comments;
  }),

  getIssueById: async (id: Id): Promise<{ booking_issue?: Record<string, any> }> => {
    const include = 'booking.customer,translator,booking.assignedTranslator,booking.feedback';
    const path = `${ApiEndpoints.bookingIssues}/${pathSegment(id)}?include=${include}`;
    return (await authorised.get(path)).data.data;
  },

  replyToIssue: parsed(async ({ id, data }: { id: Id; data: Record<string, unknown> }) => {
    const path = `${ApiEndpoints.bookingIssues}/${pathSegment(id)}/comment`;
    return (await authorised.post(path, data)).data;
  }),

  /** "suvey_id" is how the back-end spells it. */
  sendSurvey: parsed(async (response: { suvey_id: Id; user_id: Id; response: unknown }) =>
    authorised.post(ApiEndpoints.submitSurvey(response.suvey_id), response),
  ),
};
