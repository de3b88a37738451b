/** The mean to one decimal, halves upwards; 0 for someone whom nobody has rated. */
export const meanRating = (feedback: { rating: number }[] = []) => {
  const sum = feedback.reduce((total, { rating }) => total + rating, 0);
  return feedback.length ? Math.round((sum * 10) / feedback.length) / 10 : 0;
};
