/*
 * Sends the requests for temporary locations and hands back the content of the responses. New and
 * changed locations first pass through `withOwner`, so callers supply only the form's fields.
 */
import { pathSegment, type Id } from '@/core/http/endpoints';
import { authorised } from '../kit/authorised';
import { bodyOf } from '../kit/bodyOf';
import { storedAccount } from '../session/profiles';

/** A period in which the user works from another place. */
export type TempLocation = { id: number; from: string; to: string; [field: string]: any };

export type TempLocationFields = Record<string, unknown>;

const path = '/temp-locations';

/**
 * `user_id` follows the spread, so the stored account wins over an owner in `fields`.
 */
const withOwner = async (fields: TempLocationFields) => ({
  ...fields,
  user_id: (await storedAccount()).id,
});

export const TempLocationService = {
  // The first `data` is the response's body, the second the list inside it.
  getTempLocations: async (): Promise<TempLocation[]> => (await authorised.get(path)).data.data,

  newTempLocation: async (fields: TempLocationFields) =>
    bodyOf(authorised.post(path, await withOwner(fields))),

  updateTempLocation: async ({ id, data }: { id: Id; data: TempLocationFields }) =>
    bodyOf(authorised.put(`${path}/${pathSegment(id)}`, { id, data: await withOwner(data) })),

  deleteTempLocation: async (id: Id) =>
    (await authorised.delete(`${path}/${pathSegment(id)}`)).data,
};
