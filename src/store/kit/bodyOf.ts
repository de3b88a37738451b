import type { AxiosResponse } from 'axios';

const NO_CONTENT = 204;

/** The whole answer. One that holds nothing is nobody's word that something was stored, taken or cancelled. */
export const bodyOf = async (request: Promise<AxiosResponse<any>>) => {
  const { data, status } = await request;
  if (!data && status !== NO_CONTENT) throw new SyntaxError('The answer is empty');
  return data;
};
