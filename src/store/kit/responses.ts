import type { AxiosResponse } from 'axios';
import { hasFields } from '@/core/hasFields';
import { userError } from '@/core/http/serviceError';
import { get } from '@/i18n';

const NO_CONTENT = 204;

/** The body of a response. Rejects an empty 200 response, because it doesn't confirm a change. */
export const bodyOf = async (request: Promise<AxiosResponse<any>>) => {
  const { data, status } = await request;
  if (!data && status !== NO_CONTENT) throw new SyntaxError('The response is empty');
  return data;
};

export const requireField = <Body extends object>(
  body: Body | null | undefined,
  field: keyof Body,
): Body => {
  if (!body?.[field]) throw new SyntaxError(`The response has no ${String(field)}`);
  return body;
};

/**
 * Returns the `data` of a response, or throws if it is missing. Lists inside it may be missing: the
 * server leaves out empty ones.
 */
export const requireData = (body: { data?: any } | null | undefined) =>
  requireField(body, 'data').data;

/** Throws an error for the user if the record is missing. */
export const requireRecord = <Found>(record: Found | null | undefined): Found => {
  if (!record) throw userError(get('SOMETHING_WENT_WRONG'));
  return record;
};

/** Throws if the list is missing, so that a damaged response doesn't look like an empty list. */
export const requireList = <Entry>(list: Entry[] | null | undefined): Entry[] => {
  if (!Array.isArray(list)) throw new SyntaxError('The response has no list');
  return list;
};

/** The records of a list, without damaged entries and those that lack the required field. */
export const recordsIn = <Entry extends object>(
  list: Entry[] | null | undefined,
  requiredField?: keyof Entry,
): Entry[] => {
  const records = requireList(list).filter(hasFields) as Entry[];
  return requiredField === undefined ? records : records.filter((record) => record[requiredField]);
};
