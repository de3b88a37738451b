import { pathSegment, type Id } from '@/core/http/endpoints';
import { authorised } from '../kit/authorised';
import { storedAccount } from '../session/storedAccount';

/** A period in which the user works from another place. */
export type TempLocation = { id: number; from: string; to: string; [field: string]: any };

export type TempLocationFields = Record<string, unknown>;

const path = '/temp-locations';

const withOwner = async (fields: TempLocationFields) => ({
  ...fields,
  user_id: (await storedAccount()).id,
});

export const TempLocationService = {
  getTempLocations: async (): Promise<TempLocation[]> => (await authorised.get(path)).data.data,

  newTempLocation: async (fields: TempLocationFields) =>
    (await authorised.post(path, await withOwner(fields))).data,

  updateTempLocation: async ({ id, data }: { id: Id; data: TempLocationFields }) =>
    authorised.put(`${path}/${pathSegment(id)}`, { id, data: await withOwner(data) }),

  deleteTempLocation: async (id: Id) =>
    (await authorised.delete(`${path}/${pathSegment(id)}`)).data,
};
