export type Option = { label: string; value?: unknown };

/** Back-ends write the same key as a number here and as a text there. */
export const isSameValue = (one: Option | undefined, other: Option) =>
  one?.value !== undefined && String(one.value) === String(other.value);

/** An option of this value stands alone until others are chosen after it. */
const ALONE = 99;

export const toggleOption = <Choice extends Option>(chosen: Choice[], option: Choice) => {
  const others = chosen.filter((one) => !isSameValue(one, option));
  if (others.length < chosen.length) return others;
  return option.value === ALONE ? [option] : [...chosen, option];
};
