const isDigit = (code: number) => /\p{Nd}/u.test(String.fromCodePoint(code));

/**
 * Replaces the digits of all scripts by 0 to 9, and the Arabic decimal separator by a comma. Removes
 * the Arabic thousands separator: "١٬٢٥٠٫٥" becomes "1250,5". The ten digits of a script follow each
 * other in Unicode.
 */
export const latinDigits = (text: string): string =>
  text
    .replaceAll('٬', '')
    .replaceAll('٫', ',')
    .replace(/\p{Nd}/gu, (digit) => {
      const code = digit.codePointAt(0)!;
      let zero = code;
      while (isDigit(zero - 1)) zero -= 1;
      return String((code - zero) % 10);
    });
