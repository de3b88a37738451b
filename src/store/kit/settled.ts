import { parsedError, type ServiceError } from '@/core/http/serviceError';

/** How a request ended, for callers that go on either way: its answer only exists where it came. */
export type Settled<Answer> = { ok: true; answer: Answer } | { ok: false; failure: ServiceError };

/** The same operation, which never rejects. */
export const settled =
  <Args extends unknown[], Answer>(operation: (...args: Args) => Promise<Answer>) =>
  async (...args: Args): Promise<Settled<Answer>> => {
    try {
      return { ok: true, answer: await operation(...args) };
    } catch (failure) {
      return { ok: false, failure: parsedError(failure) };
    }
  };

export const answerOf = <Answer>(settling: Settled<Answer>): Answer => {
  if (!settling.ok) throw settling.failure;
  return settling.answer;
};
