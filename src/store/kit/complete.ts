/** An answer that lacks what was asked for must not pass for somebody, or for a wrong password. */
export const complete = <Answer extends object>(
  answer: Answer | null | undefined,
  field: keyof Answer,
): Answer => {
  if (!answer?.[field]) throw new SyntaxError(`The answer has no ${String(field)}`);
  return answer;
};
