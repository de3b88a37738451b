/*
 * Sends the customer's price decisions, the translated files and the removal of attachments to the
 * server. The ids go through `pathSegment` before they become part of a path, and requests are
 * sent with `authorised`. Most results pass through `bodyOf` and `parsed`; the request for new
 * files uses `dataOf` alone.
 */
import { ApiEndpoints, pathSegment, type Id } from '@/core/http/endpoints';
import { origin } from '@/core/http/origin';
import { authorised, parsed } from '../../kit';
import type { TranslationSubmission } from '../forms';
import { bodyOf, dataOf } from './requests';

/** Translations have ids of their own, beside the booking's. */
const pathOf = (id: Id) => `${ApiEndpoints.textTranslations}/${pathSegment(id)}`;

/**
 * The two deletions differ although both paths contain `delete-file`: an attachment of a
 * translation needs DELETE, one of a message needs POST under the messages endpoint. Likewise,
 * accepting a price sends the origin as `created_via`, rejecting it as `cancelled_via`.
 */
export const textTranslations = {
  acceptPrice: parsed((id: Id) =>
    bodyOf(authorised.post(`${pathOf(id)}/accept-price`, { created_via: origin })),
  ),
  rejectPrice: parsed((id: Id) =>
    bodyOf(authorised.post(`${pathOf(id)}/reject-price`, { cancelled_via: origin })),
  ),

  /** Hands in the translated files. */
  submitFiles: parsed((submission: TranslationSubmission) =>
    bodyOf(authorised.post(`${pathOf(submission.id)}/translated-file`, submission)),
  ),
  /** The customer wants the files once more. */
  resubmitFileRequest: (id: Id) =>
    dataOf(
      authorised.post(ApiEndpoints.requestResubmitFiles(id), {
        created_via: origin,
        can_resubmit_file: 1,
        id,
      }),
    ),

  /** `booking_id` is the translation's, whatever it is called. */
  deleteAttachment: parsed(({ booking_id, file_id }: { booking_id: Id; file_id: Id }) =>
    bodyOf(authorised.delete(`${pathOf(booking_id)}/delete-file/${pathSegment(file_id)}`)),
  ),
  deleteMessageAttachment: parsed(({ messageId, fileId }: { messageId: Id; fileId: Id }) =>
    bodyOf(
      authorised.post(
        `${ApiEndpoints.bookingMessages}/${pathSegment(messageId)}/delete-file/${pathSegment(fileId)}`,
      ),
    ),
  ),
};
