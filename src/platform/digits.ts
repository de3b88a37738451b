const isDigit = (code: number) => /\p{Nd}/u.test(String.fromCodePoint(code));

/**
 * The digits of any script as 0 to 9, whatever keyboard they come from: "٢٥٫٥" is "25,5". Each script
 * has its ten in a row.
 */
export const latinDigits = (text: string): string =>
  text.replaceAll('٫', ',').replace(/\p{Nd}/gu, (digit) => {
    const code = digit.codePointAt(0)!;
    let zero = code;
    while (isDigit(zero - 1)) zero -= 1;
    return String((code - zero) % 10);
  });
