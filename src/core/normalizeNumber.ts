/**
 * "1.200", "1,234,567" or "1.200,50": groups of thousands, then decimals after the other separator.
 */
const GROUPED = /^([1-9]\d{0,2}([.,])\d{3}(?:\2\d{3})*)((?!\2)[.,]\d*)?$/;

type Options = {
  /** Reads "1.200" as 1.2 instead of 1200: distances and hours can have three decimals. */
  hasThreeDecimals?: boolean;
};

/**
 * Turns a number as users type it ("1 250,50") into the format of the server and of `Number`
 * ("1250.50"). Text that isn't a number stays invalid: check the result.
 */
export function normalizeNumber(typed: string, { hasThreeDecimals = false }: Options = {}): string {
  const text = typed.replace(/\s/g, '');
  const [, thousands, , decimals = ''] = text.match(GROUPED) ?? [];
  const isDecimal = hasThreeDecimals && /^\d+[.,]\d{3}$/.test(text);
  const ungrouped = thousands && !isDecimal ? thousands.replace(/[.,]/g, '') + decimals : text;
  return ungrouped.replace(',', '.');
}
