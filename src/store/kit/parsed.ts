import { parsedError } from '@/core/http/serviceError';

/** The same operation, whose failures come as service errors, with a text for the user. */
export const parsed =
  <Args extends unknown[], Result>(operation: (...args: Args) => Promise<Result>) =>
  async (...args: Args): Promise<Result> => {
    try {
      return await operation(...args);
    } catch (failure) {
      throw parsedError(failure);
    }
  };
